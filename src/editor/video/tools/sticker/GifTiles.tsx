import { useEffect, useRef, useState } from "react";
import {
	type Gif,
	type GifKind,
	gifFilePath,
} from "../../../../../protocol/gifs.ts";
import { LoadFailed } from "../../../../content/catalog/LoadFailed.tsx";
import { watchSight } from "../../../../content/catalog/watchSight.ts";
import {
	downloadGifSticker,
	listGifs,
} from "../../../../content/stickers/gifService.ts";
import { appStrings } from "../../../../l10n/appStrings.ts";
import { logError } from "../../../../platform/log/appLog.ts";
import { Spinner } from "../../../../ui/components/Spinner.tsx";
import { handleProcessUiError } from "../../../../ui/process/processUi.ts";
import styles from "./GifTiles.module.css";

interface GifTilesProps {
	kind: GifKind;
	/** What is popular when empty. */
	search: string;
	chosen: string;
	onChoose: (path: string, aspect: number) => unknown;
}

/** Moving pictures of the GIF service; more of them come as the end comes into sight. */
export function GifTiles({ kind, search, chosen, onChoose }: GifTilesProps) {
	const [gifs, setGifs] = useState<readonly Gif[]>([]);
	const [isAtEnd, setAtEnd] = useState(false);
	const [hasFailed, setFailed] = useState(false);
	const [pending, setPending] = useState<string>();
	const latest = useRef<string>(undefined);
	const end = useRef<HTMLDivElement>(null);
	const count = gifs.length;
	useEffect(() => {
		if (!end.current || isAtEnd || hasFailed) return;
		let isWanted = true;
		const more = async () => {
			// Whoever types has not finished the word yet.
			if (!count && search) await new Promise((done) => setTimeout(done, 500));
			if (!isWanted) return;
			const found = await listGifs(kind, search, count);
			if (!isWanted) return;
			setGifs((gifs) => {
				const known = new Set(gifs.map(({ id }) => id));
				return [...gifs, ...found.filter(({ id }) => !known.has(id))];
			});
			if (!found.length) setAtEnd(true);
		};
		const stop = watchSight(end.current, (isInSight) => {
			if (!isInSight) return;
			more().catch((error) => {
				logError("GIFs could not be listed", error);
				if (isWanted) setFailed(true);
			});
		});
		return () => {
			isWanted = false;
			stop();
		};
	}, [kind, search, count, isAtEnd, hasFailed]);

	const choose = async (gif: Gif) => {
		latest.current = gif.id;
		setPending(gif.id);
		try {
			const path = await downloadGifSticker(gif);
			if (latest.current === gif.id) await onChoose(path, gif.aspect);
		} catch (error) {
			logError("_StickerPickerBody: failed to download Giphy sticker", error);
			if (latest.current === gif.id) await handleProcessUiError(error);
		} finally {
			if (latest.current === gif.id) setPending(undefined);
		}
	};
	useEffect(
		() => () => {
			latest.current = undefined;
		},
		[],
	);
	return (
		<div className={styles.tiles} data-kind={kind}>
			{gifs.map((gif) => (
				<button
					key={gif.id}
					type="button"
					className={styles.tile}
					aria-pressed={(pending ?? chosen) === gif.id}
					aria-label={gif.title}
					onClick={() => void choose(gif)}
				>
					<img
						src={gifFilePath(gif.id, "small")}
						alt=""
						loading="lazy"
						draggable={false}
					/>
					{pending === gif.id && <Spinner size={24} />}
				</button>
			))}
			<div ref={end} className={styles.end}>
				{hasFailed ? (
					<LoadFailed onRetry={() => setFailed(false)} />
				) : isAtEnd ? (
					!count && appStrings.nothingHereYet
				) : (
					<Spinner size={24} />
				)}
			</div>
		</div>
	);
}
