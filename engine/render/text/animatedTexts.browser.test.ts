import { beforeAll, expect, test } from "vitest";
import { AnimatedText } from "./animatedText.ts";

const folder = "/packages/gui_editor_video/assets/lottie_texts";
const fonts = "/packages/gui_editor/assets/text_overlay/fonts";

/** A word of many strokes, and on which side of a line it stands when it comes first. */
const scripts = {
	Latin: ["MMM", "left"],
	Greek: ["ΞΨΞ", "left"],
	Cyrillic: ["ШШШ", "left"],
	Arabic: ["سسسس", "right"],
	Hebrew: ["שששש", "right"],
	Devanagari: ["क्षक्षक्ष", "left"],
	Thai: ["ฒฒฒฒ", "left"],
	Japanese: ["驚きの", "left"],
	Korean: ["빨빨빨", "left"],
} as const;

let styles: [name: string, json: string][] = [];
let shipped: string[] = [];

beforeAll(async () => {
	const index = await (await fetch("/asset-index.json")).json();
	shipped = (Array.isArray(index) ? index : Object.keys(index)) as string[];
	const paths = shipped.filter((path) => `/${path}`.startsWith(folder));
	styles = await Promise.all(
		paths.map(
			async (path): Promise<[string, string]> => [
				path.slice(path.lastIndexOf("/") + 1),
				await (await fetch(`/${path}`)).text(),
			],
		),
	);
});

const width = 250;

/** The pixels of the words at rest, or wherever they are at a time. */
async function draw(
	json: string,
	words: string,
	timeSec = 30,
	font?: string,
	wordTimes?: readonly number[],
) {
	const { fFamily } = JSON.parse(json).fonts.list[0];
	const text = await AnimatedText.load(
		{
			animationJson: json,
			words,
			fontFamily: "",
			loop: false,
			wordTimes,
			fontPath: `${fonts}/${font ?? fFamily}.ttf`,
			fallbackFonts: shipped
				.filter((path) => `/${path}`.startsWith(fonts))
				.map((path) => `/${path}`),
		},
		async (path) => {
			const answer = await fetch(path);
			if (!answer.ok) throw new Error(`${path} is missing`);
			return new File([await answer.blob()], path);
		},
	);
	text.draw(timeSec, width);
	const { height } = text.canvas;
	const context = text.canvas.getContext(
		"2d",
	) as OffscreenCanvasRenderingContext2D;
	const { data } = context.getImageData(0, 0, width, height);
	return { data, height };
}

type Picture = Awaited<ReturnType<typeof draw>>;

/** How often light and dark meet along lines: letters do that, plates hardly. */
function inkOf({ data, height }: Picture) {
	const ink = { left: 0, right: 0 };
	for (let y = 0; y < height; y++)
		for (let x = 1; x < width; x++) {
			const at = (y * width + x) * 4;
			const value = (i: number) =>
				((data[i] as number) + (data[i + 1] as number)) *
				(data[i + 3] as number);
			if (Math.abs(value(at) - value(at - 4)) > 20_000)
				ink[x < width / 2 ? "left" : "right"]++;
		}
	return ink;
}

/** The strongest pixel on the picture's edge, from 0 to 255. */
function strengthAtEdge({ data, height }: Picture): number {
	let strength = 0;
	for (let y = 0; y < height; y++)
		for (let x = 0; x < width; x++)
			if (x % (width - 1) === 0 || y % (height - 1) === 0)
				strength = Math.max(strength, data[(y * width + x) * 4 + 3] as number);
	return strength;
}

/** What plates, lamps and frames of each style draw, whatever is written. */
const bareInks = new Map<string, ReturnType<typeof inkOf>>();

async function bareInkOf(json: string, emptyLines: string) {
	const ink = bareInks.get(json) ?? inkOf(await draw(json, emptyLines));
	bareInks.set(json, ink);
	return ink;
}

test.each(Object.entries(scripts))(
	"every animated text shows %s whole, and from the right side",
	async (_script, [word, side]) => {
		expect(styles.length).toBeGreaterThanOrEqual(40);
		// The second word is all but empty.
		const line = `${word} _____`;
		const faults: string[] = [];
		for (const [name, json] of styles) {
			// Lines that fill the height are not broken once more; small ones are many.
			const below = 2 / Number(/"rest":([\d.]+)/.exec(json)?.[1] ?? 1);
			// Some show one word at a time, in the middle.
			const isAlone = json.includes('"isWordByWord":true');
			const lines = line + `\n${line}`.repeat(below);
			const ink = inkOf(await draw(json, lines, isAlone ? 0.3 : 30));
			const other = side === "left" ? "right" : "left";
			if (ink.left + ink.right < 150) faults.push(`${name} is empty`);
			else if (!isAlone) {
				// Lamps and frames are on both sides.
				const emptyLines = lines.replaceAll(word, "_____");
				const bare = await bareInkOf(json, emptyLines);
				const [there, here] = [
					ink[other] - bare[other],
					ink[side] - bare[side],
				];
				if (here < there * 1.3)
					faults.push(`${name} runs the wrong way: ${here} ${there}`);
			}
			const wide = word.repeat(6);
			for (const words of [line, wide, `${line} `.repeat(12)])
				if (strengthAtEdge(await draw(json, words)) > 60)
					faults.push(`${name} is cut off with ${words.length} letters`);
			if (strengthAtEdge(await draw(json, wide, 30, undefined, [0])) > 60)
				faults.push(`${name} is cut off while it is said`);
			// What hides words on their way must not cut their marks once they are there.
			if (json.includes('"isMasked":true')) {
				const free = await draw(
					json.replace('"isMasked":true', '"isMasked":false'),
					line,
				);
				const masked = await draw(json, line);
				if (free.data.some((value, i) => value !== masked.data[i]))
					faults.push(`${name} cuts its letters`);
			}
		}
		expect(faults).toEqual([]);
	},
);

test.each([
	["MaShanZheng", "臺灣的風景", "NotoSansTC"],
	["MaShanZheng", "玥與颢", "NotoSansTC"],
	["LXGWWenKai", "똠얌꿍", "NotoSansKR"],
	["MochiyPopOne", "北京风景", "NotoSansSC"],
	["DelaGothicOne", "渡邊錺さん", "MPLUSRounded1c"],
	["Lobster", "Ελλάδα", "NotoSans-Bold"],
])(
	"%s, which lacks letters of %s, writes none of it",
	async (font, words, like) => {
		const [, json] = styles.find(([name]) => name === "fade.json") as [
			string,
			string,
		];
		const { data } = await draw(json, words, 30, font);
		const expected = await draw(json, words, 30, like);
		const apart = data.filter(
			(value, at) => value !== expected.data[at],
		).length;
		expect(apart).toBe(0);
		expect(inkOf(expected).left).toBeGreaterThan(20);
	},
);
