import { useEffect, useState } from "react";
import {
	findStickers,
	stickerFolder,
} from "../../../../content/stickers/findStickers.ts";
import { appStrings } from "../../../../l10n/appStrings.ts";
import { TextField } from "../../../../ui/components/TextField.tsx";
import { useValueOf } from "../../../../ui/useNotifier.ts";
import { CatalogPanel } from "../../../catalog/CatalogPanel.tsx";
import { catalogId, itemFiles, itemId } from "../../../catalog/catalogItem.ts";
import { StickerTrial } from "../../session/stickerTrial.ts";
import { useEditorSession } from "../../useEditorSession.ts";
import styles from "./StickerPanel.module.css";

const stickers = `${stickerFolder}/config.json`;

/** Stickers by what they are about, or found by words; a tap lays one over the film. */
export function StickerPanel() {
	const session = useEditorSession();
	const [trial] = useState(() => new StickerTrial(session));
	const chosen = useValueOf(session.project, () =>
		catalogId(trial.item?.stickerAssetPath ?? ""),
	);
	const [search, setSearch] = useState("");
	const found = useFoundStickers(search);
	return (
		<div className={styles.panel}>
			<TextField
				type="search"
				icon="search"
				placeholder={appStrings.searchStickers}
				value={search}
				onChange={setSearch}
			/>
			<div className={styles.choices}>
				{found?.size === 0 && (
					<p className={styles.none}>{appStrings.nothingHereYet}</p>
				)}
				<CatalogPanel
					layout="grid"
					label={appStrings.stickers}
					path={stickers}
					found={found && ((item) => found.has(itemId(item)))}
					tileSize={{ width: 58 }}
					chosen={chosen}
					onChoose={(item) =>
						item ? trial.choose(itemFiles(item)[0] ?? "", 1) : trial.play()
					}
				/>
			</div>
		</div>
	);
}

/** Nothing while there is no search. */
function useFoundStickers(search: string): Set<string> | undefined {
	const [found, setFound] = useState<Set<string>>();
	useEffect(() => {
		let isWanted = true;
		const show = (names?: Set<string>) => isWanted && setFound(names);
		if (search.trim()) void findStickers(search).then(show);
		else show(undefined);
		return () => {
			isWanted = false;
		};
	}, [search]);
	return found;
}
