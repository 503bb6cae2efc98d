import { fitWords, type MeasureWords } from "./fitWords.ts";

/** The parts of a vector animation that matter for putting other words into it. */
export interface TextAnimation {
	w: number;
	h: number;
	ip: number;
	op: number;
	fr: number;
	layers: Layer[];
	assets?: { layers?: Layer[] }[];
	fonts?: { list: Font[] };
	chars?: unknown;
}

interface Layer {
	ty: number;
	t?: { d: { k: { s: TextStyle }[] } };
}

interface Font {
	fName: string;
	fFamily: string;
	fStyle?: string;
	fWeight?: string;
	fPath?: string;
	ascent?: number;
}

interface TextStyle {
	/** The words. */
	t: string;
	/** Font size, line height and baseline shift. */
	s: number;
	lh: number;
	ls?: number;
	/** Width of the outline. */
	sw?: number;
	/** Name of a font in the list. */
	f: string;
	/** Size and top left corner of its box, unless the text stands free. */
	sz?: [number, number];
	ps?: [number, number];
}

const textLayer = 5;
const imageLayer = 2;
const emptyLayer = 3;

const weights: Record<string, string> = {
	thin: "100",
	extralight: "200",
	light: "300",
	medium: "500",
	semibold: "600",
	bold: "700",
	extrabold: "800",
	black: "900",
};

/**
 * Puts the user's words, set in the given font families, into an animation: in the
 * place, at most at the size and with the movements that it was designed with. Without
 * words it keeps its own. A design of several texts gets the words shared out.
 */
export function personalizeAnimation(
	animation: TextAnimation,
	words: string,
	families: string,
	measureIn: (font: string) => MeasureWords,
): void {
	const fonts = animation.fonts?.list ?? [];
	for (const font of fonts) {
		const styles = (font.fStyle ?? "").toLowerCase().split(" ");
		font.fWeight ??= styles.map((name) => weights[name]).find(Boolean) ?? "400";
		font.fFamily = families;
		delete font.fPath;
	}
	// Outlines of the design's own letters would be drawn instead of the font.
	delete animation.chars;

	const layers = [
		...animation.layers,
		...(animation.assets ?? []).flatMap((asset) => asset.layers ?? []),
	];
	for (const layer of layers)
		if (layer.ty === imageLayer) layer.ty = emptyLayer;
	animation.assets = animation.assets?.filter((asset) => asset.layers);

	const styles = layers
		.filter((layer) => layer.ty === textLayer)
		.flatMap((layer) => layer.t?.d.k.map((key) => key.s) ?? []);
	const designed = [...new Set(styles.map((style) => style.t))];
	const shares = words.trim()
		? shareOut(words.trim(), designed.length)
		: designed;
	for (const style of styles) {
		const font = fonts.find(({ fName }) => fName === style.f) ?? fonts[0];
		fitStyle(
			style,
			shares[designed.indexOf(style.t)] ?? "",
			animation,
			font?.ascent ?? 72,
			measureIn(`${font?.fWeight ?? 400} 100px ${families}`),
		);
	}
}

/** Lines go to the design's texts in turn; a single line is shared word by word. */
function shareOut(words: string, count: number): string[] {
	if (count < 2) return [words];
	const lines = words.split(/\r\n|[\r\n]/);
	const parts = lines.length >= count ? lines : words.split(/\s+/);
	const separator = lines.length >= count ? "\r" : " ";
	return Array.from({ length: count }, (_, i) =>
		parts
			.slice(
				Math.round((i * parts.length) / count),
				Math.round(((i + 1) * parts.length) / count),
			)
			.join(separator),
	);
}

/** How far above its baseline the middle of a line lies, as part of the font size. */
const middle = 0.35;
/** Room for outlines and letters that lean out. */
const margin = 0.94;

function fitStyle(
	style: TextStyle,
	words: string,
	animation: TextAnimation,
	ascent: number,
	measure: MeasureWords,
): void {
	const lineHeight = style.lh > 0 ? style.lh / style.s : 1.2;
	const [width, height] = style.sz ?? [animation.w, animation.h];
	const { lines, size } = fitWords(
		words,
		{ width: width * margin, height: height * margin },
		{ size: style.s, lineHeight },
		measure,
	);
	// The middle of the block stays where the design has it.
	const below = ((lines.length - 1) * lineHeight - 2 * middle) * (size / 2);
	const designedLines = style.t.split("\r").length;
	const designedBelow = style.sz
		? style.sz[1] / 2 - (ascent / 100) * size
		: ((designedLines - 1) * lineHeight - 2 * middle) * (style.s / 2);
	style.ls = (style.ls ?? 0) + below - designedBelow;
	style.t = lines.join("\r");
	if (style.sw) style.sw *= size / style.s;
	style.s = size;
	style.lh = size * lineHeight;
}
