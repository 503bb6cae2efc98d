import { appStrings } from "../../l10n/appStrings.ts";
import { savedCoverPath } from "../../media/gallery/savedCard.ts";
import { MediaView } from "../../media/view/MediaView.tsx";
import { localFileExists } from "../../platform/files/localFiles.ts";
import { Strip } from "../../ui/components/Strip.tsx";
import styles from "./ResultStrip.module.css";

interface ResultStripProps {
	/** Their paths. */
	results: readonly string[];
	chosen: string | undefined;
	/** Gets nothing when the chosen one is tapped again. */
	onChoose: (path: string | undefined) => void;
}

/** All that was made in one project: each can be looked at, and the bar below acts on it. */
export const ResultStrip = ({
	results,
	chosen,
	onChoose,
}: ResultStripProps) => (
	<Strip
		label={appStrings.creations}
		selected={chosen}
		className={styles.results}
	>
		{results.map((path, at) => {
			const cover = savedCoverPath(path);
			return (
				<button
					key={path}
					type="button"
					className={styles.result}
					aria-pressed={path === chosen}
					aria-label={appStrings.stepCounter({
						step: at + 1,
						count: results.length,
					})}
					onClick={() => onChoose(path === chosen ? undefined : path)}
				>
					<MediaView
						path={localFileExists(cover) ? cover : path}
						video={{ paused: true }}
					/>
				</button>
			);
		})}
	</Strip>
);
