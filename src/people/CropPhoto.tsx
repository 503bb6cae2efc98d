import { useEffect, useRef, useState } from "react";
import { readUpright } from "../../engine/photo/file/readPhoto.ts";
import { largestPhoto, photoSide } from "../../protocol/people.ts";
import { appStrings } from "../l10n/appStrings.ts";
import { scaledPicture } from "../media/scaledPicture.ts";
import { Button } from "../ui/components/Button.tsx";
import { dragWith } from "../ui/dragWith.ts";
import { Icon } from "../ui/icons/Icon.tsx";
import { DialogFrame } from "../ui/overlay/DialogFrame.tsx";
import { showAppDialog } from "../ui/overlay/dialogs.ts";
import { useLayer } from "../ui/overlay/useLayer.ts";
import { processUi } from "../ui/process/processUi.ts";
import { UserMessageError } from "../ui/process/uiErrors.ts";
import styles from "./CropPhoto.module.css";
import { type Frame, firstFrame, moved, resized } from "./cropFrame.ts";

/** Wide enough to cut a face out of a group, and small enough for any phone. */
const widestPixels = 1600;

/** Lets the user cut a photo for a profile: an address with all its bytes, or nothing when they leave. */
export async function cropPhoto(file: File): Promise<string | undefined> {
	const photo = await processUi(async () => {
		try {
			return await scaledPicture(
				await readUpright(file),
				widestPixels,
				"image/jpeg",
			);
		} catch (error) {
			throw new UserMessageError(appStrings.photoCropFailed, { cause: error });
		}
	});
	if (!photo) return undefined;
	const url = URL.createObjectURL(photo);
	const picture = await createImageBitmap(photo);
	try {
		const frame = await showAppDialog<Frame>(
			<Crop url={url} ratio={picture.height / picture.width} />,
		);
		return frame && (await processUi(() => cut(picture, frame)));
	} finally {
		URL.revokeObjectURL(url);
		picture.close();
	}
}

async function cut(picture: ImageBitmap, frame: Frame): Promise<string> {
	const canvas = new OffscreenCanvas(photoSide, photoSide);
	const context = canvas.getContext("2d");
	if (!context) throw new Error("No canvas to draw on");
	context.imageSmoothingQuality = "high";
	const [left, top, side] = [frame.left, frame.top, frame.side].map(
		(part) => part * picture.width,
	) as [number, number, number];
	context.drawImage(picture, left, top, side, side, 0, 0, photoSide, photoSide);
	// Only what is nothing but grain needs more than one.
	for (const quality of [0.85, 0.65, 0.45, 0.25]) {
		const file = await canvas.convertToBlob({ type: "image/jpeg", quality });
		if (file.size <= largestPhoto) return bytesOf(file);
	}
	throw new UserMessageError(appStrings.photoCropFailed);
}

function bytesOf(file: Blob): Promise<string> {
	return new Promise((done, fail) => {
		const reader = new FileReader();
		reader.onload = () => done(reader.result as string);
		reader.onerror = () => fail(reader.error);
		reader.readAsDataURL(file);
	});
}

/** The photo with a square on it that a finger moves, and sizes at its corner. */
function Crop({ url, ratio }: { url: string; ratio: number }) {
	const layer = useLayer<Frame>();
	const photo = useRef<HTMLDivElement>(null);
	const [frame, setFrame] = useState(() => firstFrame(ratio));
	const [width, setWidth] = useState(300);
	useEffect(() => {
		if (photo.current) setWidth(photo.current.offsetWidth);
	}, []);
	return (
		<DialogFrame width={420}>
			<div className={styles.crop}>
				<h2>{appStrings.profilePhoto}</h2>
				<div
					ref={photo}
					className={styles.photo}
					style={{
						aspectRatio: 1 / ratio,
						backgroundImage: `url(${url})`,
						inlineSize: `min(100%, 50dvh / ${ratio})`,
					}}
				>
					<div
						className={styles.frame}
						style={{
							left: `${frame.left * 100}%`,
							top: `${(frame.top / ratio) * 100}%`,
							width: `${frame.side * 100}%`,
						}}
						onPointerDown={(down) =>
							dragWith(down, photo.current, {
								slipPixels: 0,
								onMove: (x, y) => setFrame(moved(frame, ratio, x, y * ratio)),
							})
						}
					>
						<span
							className={styles.corner}
							onPointerDown={(down) =>
								dragWith(down, photo.current, {
									slipPixels: 0,
									onMove: (x, y) =>
										setFrame(
											resized(frame, ratio, (x + y * ratio) / 2, 80 / width),
										),
								})
							}
						>
							<Icon name="Scale" size={16} />
						</span>
					</div>
				</div>
				<p>{appStrings.dragAndResize}</p>
				<div className={styles.buttons}>
					<Button kind="tonal" tone="neutral" onClick={() => layer.close()}>
						{appStrings.cancel}
					</Button>
					<Button onClick={() => layer.close(frame)}>{appStrings.done}</Button>
				</div>
			</div>
		</DialogFrame>
	);
}
