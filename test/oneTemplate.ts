import type { Page } from "playwright";

export const tid = "0b0f7a52-6f3e-4a44-9a3e-0f5f3c1d2e3f";
const words = "packages/gui_editor_video/assets/lottie_texts/banner.json";
/** A place of a template for a clip of this length. */
export const place = (clipId: string, durationSec: number) => ({
	clipId,
	durationSec,
	slotInfo: { isReplaceable: true, slotMinSourceDurationSec: durationSec },
});
export const template = {
	id: tid,
	name: "Two Days",
	snapshot: {
		videoClips: [place("clip_0", 2), place("clip_1", 1)],
		textClips: [{ clipId: "clip_2", durationSec: 3, overlayId: "overlay_0" }],
		lottieConfigs: [
			{
				overlayId: "overlay_0",
				lottieAssetPath: words,
				text: "Summer",
				isReplaceable: true,
			},
		],
		overlays: [
			{
				id: "overlay_0",
				positionDx: 0.1,
				positionDy: 0.4,
				sizeW: 0.8,
				sizeH: 0.2,
				rotation: 0,
				startSec: 0,
				endSec: 3,
			},
		],
	},
};

/** The app finds it among its own templates. */
export async function serveTemplate(
	page: Page,
	snapshot: object = template.snapshot,
): Promise<void> {
	const path = `assets/templates/${tid}/template.json`;
	await page.route("**/asset-index.json", async (route) => {
		const index = await (await route.fetch()).json();
		await route.fulfill({ json: { ...index, [path]: [1, "1"] } });
	});
	await page.route(`**/${path}?1`, (route) =>
		route.fulfill({ json: { ...template, snapshot } }),
	);
}
