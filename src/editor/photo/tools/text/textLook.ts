import type { BoxTextLook } from "../../../../../engine/render/text/boxText.ts";
import type { TextOverlayStyle } from "../../../../content/photoTexts/textOverlayStyles.ts";

/** Plain letters have one, or nobody could read white on a bright sky. */
const softShadow = { color: "#0000008a", away: 0.015, blur: 0.07 };

/** How a style and the tags of an effect make letters look. */
export function textLook(
	style: TextOverlayStyle | undefined,
	effectCode = "",
): BoxTextLook {
	const tags = new Map(
		Array.from(
			effectCode.matchAll(/\\(\dc|\da|bord|shad|blur)([^\\}]*)/g),
			([, tag, value]) => [tag, value ?? ""],
		),
	);
	/** Tags are written for letters that are 100 pixels high. */
	const length = (tag: string) => Number(tags.get(tag) ?? 0) / 100;
	const { primaryColour, outlineColour } = style ?? {};
	const outlined = tags.has("bord");
	const outline = tags.get("3c") ?? outlineColour;
	const shadow = tags.get("4c");
	const isPlain = !outline && !effectCode;
	return {
		color: tags.has("1a")
			? "transparent"
			: colorOf(tags.get("1c") ?? primaryColour ?? "&H00FFFFFF"),
		...(outline &&
			(outlined || !effectCode) && {
				outline: {
					color: colorOf(outline),
					width: outlined ? length("bord") : 0.05,
				},
			}),
		...(isPlain && { shadow: softShadow }),
		...(shadow && {
			shadow: {
				color: colorOf(shadow),
				away: length("shad"),
				blur: length("blur"),
			},
		}),
	};
}

/** "&HAABBGGRR" or "&HBBGGRR&" as pages write it; a first pair tells how clear it is. */
function colorOf(color: string): string {
	const digits =
		/^&H([\da-f]+)/i.exec(color)?.[1]?.padStart(6, "0") ?? "FFFFFF";
	const [blue, green, red] = digits.slice(-6).match(/../g) ?? [];
	const clear = Number.parseInt(digits.slice(0, -6) || "0", 16);
	const alpha = (255 - clear).toString(16).padStart(2, "0");
	return `#${red}${green}${blue}${alpha}`.toLowerCase();
}
