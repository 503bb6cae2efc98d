import { isOnHomeScreen } from "../platform/homeScreen.ts";

/** What body texts measure on an iPhone whose owner has left them as they are. */
const usualPixels = 17;
const largestScale = 2;

/**
 * iPhones tell how large their owner wants texts by the size of one font only. Other
 * browsers enlarge the page's own unit, which all texts follow.
 */
export function followTextSize(): void {
	if (isOnHomeScreen() === undefined) return;
	const probe = document.createElement("span");
	probe.style.font = "-apple-system-body";
	const follow = () => {
		document.body.append(probe);
		const pixels = Number.parseFloat(getComputedStyle(probe).fontSize);
		probe.remove();
		const scale = Math.min(pixels / usualPixels, largestScale);
		document.documentElement.style.fontSize = `${scale * 100}%`;
	};
	follow();
	// It is changed in the phone's settings, behind the app.
	document.addEventListener("visibilitychange", follow);
}
