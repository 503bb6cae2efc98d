import type { WordsDesign } from "./wordsDesign.ts";

/** What counts of a vector animation when the user's words stand in it. */
export interface TextAnimation {
	/** Its size. */
	w: number;
	h: number;
	/** First and last picture, and how many there are in a second. */
	ip: number;
	op: number;
	fr: number;
	layers: Layer[];
	fonts?: { list: { fName: string; fFamily: string; fStyle?: string }[] };
}

interface Layer {
	ty: number;
	/** Its place, [x, y]. */
	ks: { p: { k: number[] } };
	t?: { d: { k: { s: TextStyle }[] }; look?: WordsDesign };
}

interface TextStyle {
	/** The words. */
	t: string;
	/** Font size and line height. */
	s: number;
	lh: number;
	/** Name of a font in the list. */
	f: string;
	/** Fill and outline. */
	fc?: number[];
	sc?: number[];
	sw?: number;
	/** Size and top left corner of the area for the words, unless they have all of it. */
	sz?: [number, number];
	ps?: [number, number];
}

const textLayer = 5;

const weights: Record<string, string> = {
	light: "300",
	medium: "500",
	semibold: "600",
	bold: "700",
	extrabold: "800",
	black: "900",
};

/** The texts of an animation, from back to front, with the user's words if there are any. */
export function textsOf(animation: TextAnimation, words: string) {
	const fonts = animation.fonts?.list ?? [];
	return animation.layers
		.filter((layer) => layer.ty === textLayer)
		.toReversed()
		.flatMap(({ ks, t }) => {
			const style = t?.d.k[0]?.s;
			if (!style) return [];
			const [x = 0, y = 0] = ks.p.k;
			const [width, height] = style.sz ?? [animation.w, animation.h];
			const [left, top] = style.ps ?? [-width / 2, -height / 2];
			const font = fonts.find(({ fName }) => fName === style.f);
			return {
				words: words.trim() ? words.trim() : style.t,
				area: {
					x: x + left + width / 2,
					y: y + top + height / 2,
					width,
					height,
				},
				size: style.s,
				lineHeight: style.lh > 0 ? style.lh / style.s : 1.2,
				weight: weights[font?.fStyle?.toLowerCase() ?? ""] ?? "400",
				design: t.look ?? plainDesign(style),
			};
		});
}

/** Texts of other makers, without a look of ours. */
function plainDesign({ fc, sc, sw, s }: TextStyle): WordsDesign {
	const fill = { color: colorOf(fc ?? [1, 1, 1]) };
	if (!sc || !sw) return { paints: [fill] };
	return { paints: [{ color: colorOf(sc), outline: sw / s }, fill] };
}

const colorOf = (parts: readonly number[]) =>
	`#${parts
		.slice(0, 3)
		.map((part) =>
			Math.round(part * 255)
				.toString(16)
				.padStart(2, "0"),
		)
		.join("")}`;
