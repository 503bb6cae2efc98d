import { useEffect, useState } from "react";
import { paintBoxText } from "../../../../../engine/render/text/boxText.ts";
import { openStorageFile } from "../../../../backend/storage/storageFiles.ts";
import { appStrings } from "../../../../l10n/appStrings.ts";
import { caretToEnd } from "../../../../ui/caretToEnd.ts";
import { useSizeOf } from "../../../../ui/useSizeOf.ts";
import styles from "./TextItemsLayer.module.css";
import type { TextItem } from "./textItems.ts";
import type { TextLooks } from "./textLooks.ts";

/** Between the words and their frame, on both sides together. */
export const boxInset = 16;

interface BoxWordsProps {
	item: TextItem;
	looks: TextLooks;
	isEdited: boolean;
	onChange: (text: string) => void;
	onEnd: () => void;
}

/** The words of a box as they will be painted; while they are typed, a field lies over them. */
export function BoxWords({
	item,
	looks,
	isEdited,
	onChange,
	onEnd,
}: BoxWordsProps) {
	const [canvas, setCanvas] = useState<HTMLCanvasElement | null>(null);
	const size = useSizeOf(canvas);
	useEffect(() => {
		const sheet = new OffscreenCanvas(
			Math.max(1, Math.round(size.width * devicePixelRatio)),
			Math.max(1, Math.round(size.height * devicePixelRatio)),
		);
		const context = sheet.getContext("2d");
		if (!canvas || !context || !size.width) return;
		let isWanted = true;
		context.scale(devicePixelRatio, devicePixelRatio);
		if (!item.text) context.globalAlpha = 0.6;
		const words = looks.boxText(
			{ ...item, text: item.text || appStrings.typeText, rotation: 0 },
			{
				x: size.width / 2,
				y: size.height / 2,
				// The canvas is larger than the box, for outlines and shadows.
				width: size.width / 2 - boxInset,
				height: size.height / 2 - boxInset,
			},
		);
		void paintBoxText(context, words, openStorageFile).then(() => {
			if (!isWanted) return;
			canvas.width = sheet.width;
			canvas.height = sheet.height;
			canvas.getContext("2d")?.drawImage(sheet, 0, 0);
		});
		return () => {
			isWanted = false;
		};
	}, [canvas, item, looks, size]);
	return (
		<>
			<canvas ref={setCanvas} className={styles.words} />
			{isEdited && (
				<textarea
					ref={caretToEnd}
					className={styles.field}
					// biome-ignore lint/a11y/noAutofocus: the tap that opened it means to type
					autoFocus
					dir="auto"
					aria-label={appStrings.typeText}
					value={item.text}
					onChange={(event) => onChange(event.currentTarget.value)}
					onBlur={onEnd}
				/>
			)}
		</>
	);
}
