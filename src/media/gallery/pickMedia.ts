import { logAnalyticsEvent } from "../../platform/analytics/logAnalyticsEvent.ts";

const kinds = {
	"video/*": "video",
	"image/*": "image",
	"video/*,image/*": "media",
	".mp3,.m4a,.wav,.aac,.ogg,.flac,.opus,.wma": "audio",
} as const;

/** A chooser that was opened and has not answered; some never do. */
let openedAt = Number.NEGATIVE_INFINITY;

interface Options {
	/** Whether the user may choose more than one. */
	several?: boolean;
}

/**
 * Lets the user choose from their photos, videos or sounds. Call it straight from a tap, and
 * not within `processUi`: some browsers never tell that nothing was chosen.
 */
export async function pickMedia(
	accept: keyof typeof kinds = "video/*,image/*",
	{ several = false }: Options = {},
): Promise<File[]> {
	// The second of two taps would show another one after this one.
	if (performance.now() - openedAt < 1000) return [];
	const input = document.createElement("input");
	input.type = "file";
	input.accept = accept;
	input.multiple = several;
	input.hidden = true;
	// Safari forgets an input that is in no page while its chooser is open.
	document.body.append(input);
	const picked = await new Promise<File[]>((chosen) => {
		input.onchange = () => chosen([...(input.files ?? [])]);
		input.oncancel = () => chosen([]);
		input.click();
		openedAt = performance.now();
	});
	openedAt = Number.NEGATIVE_INFINITY;
	input.remove();
	if (picked.length)
		logAnalyticsEvent("media_file_pick", {
			type: kinds[accept],
			source: "image_picker",
		});
	return picked;
}
