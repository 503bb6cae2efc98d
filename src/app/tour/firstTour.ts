import { noticeParameter } from "../../../protocol/notices.ts";
import { lookParameter } from "../../../protocol/templates/templates.ts";
import { InitGate } from "../../platform/initGate.ts";
import { logWarning } from "../../platform/log/appLog.ts";
import { debugOverride } from "../../platform/preferences/debugOverride.ts";
import { runtimeStore } from "../../platform/preferences/stores.ts";
import { layers } from "../../ui/overlay/layerStack.ts";
import { keepStill } from "../../ui/whenStill.ts";

const key = "tour";
/** In place of "seen": it came too late, and the next start has its files. */
const late = "late";

/** What somebody comes for who follows such a link. All others only say where people come from. */
const destinations = [
	"oobCode",
	"from",
	"paywall",
	noticeParameter,
	lookParameter,
];

/** Whether somebody has yet to see it. Not where nothing can be remembered: every time would be the first. */
function isDue(): boolean {
	const override = debugOverride("walkthroughOverride");
	if (override) return override === "true";
	try {
		const known = localStorage.getItem(key);
		const isFirstVisit = !runtimeStore.getDateTimePreference("appInstallTime");
		return known === late || (!known && isFirstVisit);
	} catch {
		return false;
	}
}

/**
 * Shows the tour to whoever is new, once, and then leads them on. Resolves when it is in sight or
 * takes too long; what it answers, when nobody is in it any more.
 */
export async function showFirstTour(): Promise<{ over?: Promise<unknown> }> {
	const link = new URLSearchParams(location.search);
	if (!isDue() || destinations.some((name) => link.has(name))) return {};
	const isSecondTry = localStorage.getItem(key) === late;
	// Before it is shown: whatever happened in it, nobody is held up by it again.
	localStorage.setItem(key, "seen");
	const timeLimitSeconds = 5;
	// The films of home, which nobody sees yet, would hold it up on a slow phone.
	keepStill(timeLimitSeconds * 1000);
	const patience = new InitGate({ name: "tour", timeLimitSeconds });
	let isLate = false;
	let isAtWork = false;
	// Home is in sight by then; whoever has begun something there isn't interrupted.
	const noteTouch = () => {
		isAtWork = isLate;
	};
	addEventListener("pointerdown", noteTouch, { capture: true });
	const placement = link.get("onboarding") ?? "plc_onboarding";
	const showing = (async () => {
		const [{ showWalkthrough }, { welcomeNewcomer }] = await Promise.all([
			import("./showWalkthrough.tsx"),
			import("./welcomeNewcomer.ts"),
		]);
		return showWalkthrough(placement, {
			isWanted: () => !isAtWork && !layers.open.length,
			// What a friend's link brings comes next.
			onEnd: (choice) => {
				if (!link.has("referral")) void welcomeNewcomer(placement, choice);
			},
		});
	})().finally(() => removeEventListener("pointerdown", noteTouch, true));
	const over = showing.then(
		async (tour) => {
			if (tour) {
				await tour.closed;
				// The campaign's tour was this one.
				link.delete("onboarding");
				layers.address = `${location.pathname}?${link}`;
			} else if (!isSecondTry) localStorage.setItem(key, late);
		},
		(error) => logWarning("The tour can't be shown", error),
	);
	await patience.runWithTimeout(
		async () => {
			await showing;
		},
		() => {
			// The user is at home by then.
			isLate = true;
		},
	);
	return { over };
}
