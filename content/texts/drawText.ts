import { AnimatedText } from "../../engine/render/text/animatedText.ts";

const fonts = "/packages/gui_editor/assets/text_overlay/fonts";
const fallbackFonts = [
	...["NotoSans-Regular", "NotoSansArabic-Regular", "MPLUS1p-Regular"],
	...["NotoSansDevanagari-Regular", "NotoSansHebrew-Regular"],
	...["NotoSansThai-Regular", "Cairo", "Rubik", "Baloo2", "Kanit"],
	...[
		"MPLUSRounded1c",
		"NotoSans-Bold",
		"NotoSansKR",
		"NotoSansSC",
		"NotoSansTC",
	],
].map((name) => `${fonts}/${name}.ttf`);

interface Animation {
	fonts: { list: { fFamily: string }[] };
}

/** An animated text with its own font, ready to be drawn at any moment. */
function loadText(
	animation: Animation,
	words: string,
	/** When each word is said. */
	wordTimes?: readonly number[],
): Promise<AnimatedText> {
	return AnimatedText.load(
		{
			animationJson: JSON.stringify(animation),
			...{ words, wordTimes, fontFamily: "", loop: false, fallbackFonts },
			fontPath: `${fonts}/${animation.fonts.list[0]?.fFamily}.ttf`,
		},
		async (path) => new File([await (await fetch(path)).blob()], path),
	);
}

/** Moments of a square animation on dark ground: WebP pictures in base64. */
export async function drawPreview({
	animation,
	words,
	wordTimes,
	times,
	size,
}: {
	animation: Animation;
	words: string;
	wordTimes?: readonly number[];
	times: readonly number[];
	size: number;
}): Promise<string[]> {
	const text = await loadText(animation, words, wordTimes);
	const canvas = new OffscreenCanvas(size, size);
	const context = canvas.getContext("2d") as OffscreenCanvasRenderingContext2D;
	const ground = context.createLinearGradient(0, 0, size, size);
	ground.addColorStop(0, "#4b4f6b");
	ground.addColorStop(1, "#23232f");
	const frames: string[] = [];
	for (const time of times) {
		text.draw(time, size);
		context.fillStyle = ground;
		context.fillRect(0, 0, size, size);
		context.drawImage(text.canvas, 0, 0);
		const blob = await canvas.convertToBlob({
			type: "image/webp",
			quality: 0.7,
		});
		const bytes = Array.from(new Uint8Array(await blob.arrayBuffer()));
		frames.push(btoa(bytes.map((byte) => String.fromCharCode(byte)).join("")));
	}
	return frames;
}
