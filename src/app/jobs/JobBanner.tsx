import { showProjects } from "../../home/projects/showProjects.tsx";
import type { JobEnd } from "../../jobs/jobEnds.ts";
import { resultToolKindOf } from "../../jobs/resultToolKind.ts";
import { appStrings } from "../../l10n/appStrings.ts";
import { MediaView } from "../../media/view/MediaView.tsx";
import { IconButton } from "../../ui/components/IconButton.tsx";
import { dismissOverlayPanel } from "../../ui/overlay/overlayPanel.ts";
import styles from "./JobBanner.module.css";
import { isInSight, lookAtResult } from "./lookAtResult.ts";

/** Tells that the server has done what the user asked for, and leads to it. */
export function JobBanner({ featureName, path }: JobEnd) {
	const kind = resultToolKindOf(featureName);
	return (
		<div className={styles.banner}>
			<button
				type="button"
				className={styles.picture}
				aria-label={appStrings.checkOutResult}
				onClick={() => {
					dismissOverlayPanel();
					void lookAtResult(path, kind);
				}}
			>
				<MediaView path={path} video={{ paused: true }} />
			</button>
			<div className={styles.text}>
				<strong>{appStrings.requestDone}</strong>
				{kind && !isInSight(path) && (
					<button
						type="button"
						onClick={() => {
							dismissOverlayPanel();
							void showProjects(kind, path);
						}}
					>
						{appStrings.showProject}
					</button>
				)}
			</div>
			<IconButton
				icon="close"
				label={appStrings.close}
				size={20}
				onClick={dismissOverlayPanel}
			/>
		</div>
	);
}
