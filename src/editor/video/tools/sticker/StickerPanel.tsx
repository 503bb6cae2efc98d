import { useEffect, useState } from "react";
import type { GifKind } from "../../../../../protocol/gifs.ts";
import { CatalogPanel } from "../../../../content/catalog/CatalogPanel.tsx";
import {
	catalogId,
	itemFiles,
	itemId,
} from "../../../../content/catalog/catalogItem.ts";
import {
	findStickers,
	stickerFolder,
} from "../../../../content/stickers/findStickers.ts";
import { hasGifService } from "../../../../content/stickers/gifService.ts";
import { appName } from "../../../../l10n/appName.ts";
import { appStrings } from "../../../../l10n/appStrings.ts";
import { Tabs } from "../../../../ui/components/Tabs.tsx";
import { TextField } from "../../../../ui/components/TextField.tsx";
import { useValueOf } from "../../../../ui/useNotifier.ts";
import { StickerTrial } from "../../trials/stickerTrial.ts";
import { useEditorSession } from "../../useEditorSession.ts";
import { useSelectWhenKept } from "../controls/useSelectWhenKept.ts";
import { GifTiles } from "./GifTiles.tsx";
import styles from "./StickerPanel.module.css";

const stickers = `${stickerFolder}/config.json`;

/** What people often want to say, in the service's language and in theirs. */
const topics = () => [
	{ id: "", label: appStrings.stickers },
	{ id: "love", label: appStrings.love },
	{ id: "happy", label: appStrings.happy },
	{ id: "funny", label: appStrings.funny },
	{ id: "lol", label: appStrings.lol },
	{ id: "emoji", label: appStrings.emoji },
	{ id: "mood", label: appStrings.mood },
	{ id: "good vibes", label: appStrings.goodVibes },
	{ id: "monday", label: appStrings.monday },
	{ id: "weekend", label: appStrings.weekend },
	{ id: "retro", label: appStrings.retro },
	{ id: "travel", label: appStrings.travel },
	{ id: "food", label: appStrings.food },
	{ id: "sport", label: appStrings.sport },
	{ id: "game", label: appStrings.game },
	{ id: "party", label: appStrings.party },
	{ id: "cats", label: appStrings.cats },
	{ id: "dogs", label: appStrings.dogs },
	{ id: "animals", label: appStrings.animals },
];

/** Stickers by what they are about, or found by words; a tap lays one over the film. */
export function StickerPanel() {
	const session = useEditorSession();
	const [trial] = useState(() => new StickerTrial(session));
	const chosen = useValueOf(session.project, () =>
		catalogId(trial.item?.stickerAssetPath ?? ""),
	);
	useSelectWhenKept(trial.item?.clipId ?? "");
	const [search, setSearch] = useState("");
	const found = useFoundStickers(search);
	const [hasGifs, setHasGifs] = useState(false);
	useEffect(() => void hasGifService().then(setHasGifs), []);
	const [source, setSource] = useState<"own" | GifKind>("own");
	const [topic, setTopic] = useState("");
	const wanted = search.trim() || (source === "sticker" ? topic : "");
	return (
		<div className={styles.panel}>
			<TextField
				type="search"
				icon="search"
				placeholder={
					source === "gif" ? appStrings.searchGifs : appStrings.searchStickers
				}
				value={search}
				onChange={setSearch}
			/>
			{hasGifs && (
				<Tabs
					segmented
					label={appStrings.stickers}
					tabs={[
						{ id: "own", label: appName },
						// Its terms ask for its name.
						{ id: "sticker", label: "GIPHY" },
						{ id: "gif", label: appStrings.gifs },
					]}
					selected={source}
					onSelect={setSource}
				/>
			)}
			{source === "own" ? (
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
			) : (
				<div className={styles.gifs}>
					{source === "sticker" && !search.trim() && (
						<Tabs
							label={appStrings.stickers}
							tabs={topics()}
							selected={topic}
							onSelect={setTopic}
						/>
					)}
					<GifTiles
						key={source + wanted}
						kind={source}
						search={wanted}
						chosen={chosen}
						onChoose={(path, aspect) => trial.choose(path, aspect)}
					/>
				</div>
			)}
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
