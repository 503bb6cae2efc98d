import { AnimatedText } from "../../engine/render/text/animatedText.ts";

const fonts = "/packages/gui_editor/assets/text_overlay/fonts";
const fallbackFonts = [
	"NotoSans-Regular",
	"NotoSansArabic-Regular",
	"NotoSansDevanagari-Regular",
	"NotoSansHebrew-Regular",
	"NotoSansThai-Regular",
	"MPLUS1p-Regular",
	"NotoSansKR",
	"NotoSansSC",
].map((name) => `${fonts}/${name}.ttf`);

/** Moments of a shipped text with these words, `width` pixels wide. */
export async function* drawText(
	style: string,
	words: string,
	times: readonly number[],
	width: number,
): AsyncGenerator<OffscreenCanvas> {
	const answer = await fetch(
		`/packages/gui_editor_video/assets/lottie_texts/${style}.json`,
	);
	const animationJson = await answer.text();
	const font = JSON.parse(animationJson).fonts.list[0].fFamily;
	const text = await AnimatedText.load(
		{
			...{ animationJson, words, fontFamily: "", loop: false },
			...{ fontPath: `${fonts}/${font}.ttf`, fallbackFonts },
		},
		async (path) => new File([await (await fetch(path)).blob()], path),
	);
	for (const time of times) {
		text.draw(time, width);
		yield text.canvas;
	}
}
