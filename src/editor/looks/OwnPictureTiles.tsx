import {
	createContext,
	type ReactNode,
	useContext,
	useEffect,
	useEffectEvent,
	useRef,
	useState,
} from "react";
import { mediaSourceExists } from "../../backend/storage/storageFiles.ts";
import type { ItemPreview } from "../../content/catalog/CatalogTile.tsx";
import { itemFiles } from "../../content/catalog/catalogItem.ts";
import { MediaView } from "../../media/view/MediaView.tsx";
import { logWarning } from "../../platform/log/appLog.ts";
import { OrderedTaskQueue } from "../../platform/orderedTaskQueue.ts";
import { filterAsset } from "./effectAssets.ts";
import { effectContents } from "./effectContents.ts";
import styles from "./OwnPictureTiles.module.css";
import { recolor } from "./recolor.ts";

/** In pixels; a tile is no larger on any phone than its picture stays sharp. */
const side = 80;

const OwnPicture = createContext<ImageData | undefined>(undefined);

interface OwnPictureTilesProps {
	/** What the user works on; it is closed here. */
	read: () => Promise<ImageBitmap | undefined>;
	children: ReactNode;
}

/** Lets the tiles of filters inside show the user's own picture. */
export function OwnPictureTiles({ read, children }: OwnPictureTilesProps) {
	const [own, setOwn] = useState<ImageData>();
	const readOnce = useEffectEvent(read);
	useEffect(() => {
		const leaving = new AbortController();
		movedAt = performance.now();
		void atRest(leaving.signal, async () => {
			try {
				const picture = await readOnce();
				if (picture && !leaving.signal.aborted) setOwn(squareOf(picture));
				picture?.close();
			} catch (error) {
				logWarning("Tiles show our own pictures", error);
			}
		});
		for (const event of ["scroll", "touchstart", "touchmove", "wheel"])
			window.addEventListener(event, noteHand, {
				capture: true,
				passive: true,
				signal: leaving.signal,
			});
		return () => leaving.abort();
	}, []);
	return <OwnPicture value={own}>{children}</OwnPicture>;
}

/** The middle of a picture; of upright ones the part where faces are. */
function squareOf(picture: ImageBitmap): ImageData {
	const { width, height } = picture;
	const cut = Math.min(width, height);
	const context = new OffscreenCanvas(side, side).getContext("2d", {
		willReadFrequently: true,
	}) as OffscreenCanvasRenderingContext2D;
	context.imageSmoothingQuality = "high";
	context.drawImage(
		picture,
		(width - cut) / 2,
		(height - cut) * 0.3,
		cut,
		cut,
		0,
		0,
		side,
		side,
	);
	return context.getImageData(0, 0, side, side);
}

/** What a filter makes of the user's picture; until that is drawn, of ours. */
export const FilteredPicture: ItemPreview = ({ item, moves }) => {
	const own = useContext(OwnPicture);
	const canvas = useRef<HTMLCanvasElement>(null);
	const [isDrawn, setDrawn] = useState(false);
	useEffect(() => {
		const file = itemFiles(item)[0];
		if (!own || !moves || isDrawn || !file) return;
		const asset = filterAsset(file);
		// Those that must be downloaded wait until they are chosen.
		if (!mediaSourceExists(asset)) return;
		const leaving = new AbortController();
		void atRest(leaving.signal, async () => {
			await effectContents.load([asset]);
			const lut = effectContents.lut(asset);
			const context = canvas.current?.getContext("2d");
			if (!lut || !context || leaving.signal.aborted) return;
			const shown = new ImageData(own.data.slice(), side);
			recolor(shown.data, lut);
			context.putImageData(shown, 0, 0);
			setDrawn(true);
		});
		return () => leaving.abort();
	}, [own, item, moves, isDrawn]);
	return (
		<>
			<MediaView path={item.filePath} />
			<canvas
				ref={canvas}
				className={styles.picture}
				width={side}
				height={side}
				hidden={!isDrawn}
			/>
		</>
	);
};

/** After the panel has opened, or a finger or a wheel has moved anything. */
const restMs = 700;
let movedAt = 0;
const noteHand = () => {
	movedAt = performance.now();
};

const turns = new OrderedTaskQueue();

/** One after the other, and never while something follows a hand. */
function atRest(signal: AbortSignal, work: () => Promise<void>) {
	return turns.enqueueSerialTask(async () => {
		let leftMs = 50;
		while (!signal.aborted && leftMs > 0) {
			await new Promise((resolve) => setTimeout(resolve, leftMs));
			leftMs = movedAt + restMs - performance.now();
		}
		if (!signal.aborted) await work();
	});
}
