import type { BoxText } from "../../../../../engine/render/text/boxText.ts";
import { fontFile } from "../../../../backend/storage/fontFile.ts";
import type {
	TextOverlayEffect,
	TextOverlayStyle,
} from "../../../../content/photoTexts/textOverlayStyles.ts";
import { fallbackFonts } from "../../../../native/fallbackFonts.ts";
import type { TextItem } from "./textItems.ts";
import { textLook } from "./textLook.ts";

/** The styles and effects that texts on photos may have. */
export class TextLooks {
	constructor(
		readonly styles: readonly TextOverlayStyle[],
		readonly effects: readonly TextOverlayEffect[],
	) {}

	/** What paints the words of a box that is so large, around its middle. */
	boxText(
		{ text, fontName, effectCode, rotation }: TextItem,
		box: Pick<BoxText, "x" | "y" | "width" | "height">,
	): BoxText {
		const style = this.styles.find(({ name }) => name === fontName);
		return {
			text,
			rotation,
			fallbackFonts,
			...box,
			fontPath: fontName ? fontFile(fontName) : "",
			look: textLook(style, effectCode),
		};
	}
}
