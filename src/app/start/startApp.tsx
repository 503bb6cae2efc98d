/*
 * Starts the app in a fixed order: storage, language, routes and layers, the screens of last time,
 * the tour, and then the end of the splash. The steps that could hang run behind gates with time
 * limits. Two flags from the storage step decide later whether a tour is shown and what the user
 * is told. Once home is in view, the home gate is completed and the remaining work is left to
 * finishStart.
 */
import { createRoot } from "react-dom/client";
import { buildAssetIndex } from "../../backend/storage/assetIndex.ts";
import HomeScreen from "../../home/HomeScreen.tsx";
import { appName } from "../../l10n/appName.ts";
import { appStrings } from "../../l10n/appStrings.ts";
import { logScreen } from "../../platform/analytics/logAnalyticsEvent.ts";
import { keepsFiles } from "../../platform/files/fileContents.ts";
import { loadLocalFiles } from "../../platform/files/localFiles.ts";
import { InitGate } from "../../platform/initGate.ts";
import { logError } from "../../platform/log/appLog.ts";
import { openLogFile } from "../../platform/log/logFile.ts";
import { loadPreferences } from "../../platform/preferences/preferenceTable.ts";
import { startGates } from "../../platform/startGates.ts";
import { busy } from "../../ui/overlay/busy.ts";
import { LayerHost } from "../../ui/overlay/LayerHost.tsx";
import { layers } from "../../ui/overlay/layerStack.ts";
import { showMessageDialog } from "../../ui/overlay/questions.tsx";
import { showErrorToast } from "../../ui/overlay/toasts.ts";
import { reopenScreens } from "../../ui/routes/routes.tsx";
import { keepStill } from "../../ui/whenStill.ts";
import { followAppearance } from "../appearance.ts";
import { registerAppRoutes } from "../appRoutes.ts";
import { goOnWithJobs } from "../jobs/goOnWithJobs.ts";
import { followLanguage } from "../language.tsx";
import { followRoutes } from "../routeHistory.ts";
import { followTextSize } from "../textSize.ts";
import { showFirstTour } from "../tour/firstTour.ts";
import { followSessions } from "../usage/followSessions.ts";
import { followUsage } from "../usage/followUsage.ts";
import { finishStart } from "./finishStart.ts";
import { logUncaughtErrors } from "./logUncaughtErrors.ts";

/** Brings the app from nothing to home. No step can keep the next one waiting for ever. */
export async function startApp(root: HTMLElement): Promise<void> {
	// Comes first, so that errors in the steps below are logged too.
	logUncaughtErrors();
	let hasStorage = false;
	let isPrivate = false;
	await startGates.storage.runWithTimeout(async () => {
		const [isKept] = await Promise.all([
			keepsFiles(),
			loadPreferences(),
			loadLocalFiles(),
		]);
		isPrivate = !isKept;
		// Reached only when all three loads have succeeded. Until then the flag stays false, and
		// the start goes on as without storage.
		hasStorage = true;
		// Jobs wait for the home gate at the end of the start. Hooking them up here means that
		// they go on only if the storage could be read.
		void startGates.home.whenInitGateDone().then(goOnWithJobs);
	});
	openLogFile();
	// First, so that the end of a session still goes with what is sent then.
	followSessions();
	followUsage();
	void buildAssetIndex();
	followAppearance();
	followTextSize();
	await new InitGate({ name: "language", timeLimitSeconds: 3 }).runWithTimeout(
		followLanguage,
	);

	registerAppRoutes();
	followRoutes();
	// A function and not a value, so the stack learns the state at the moment it asks.
	layers.isBlocked = () => busy.shown !== undefined;
	createRoot(root, {
		onCaughtError: (error) => logError("A screen failed", error),
		onUncaughtError: (error) => logError("The interface failed", error),
	}).render(<LayerHost />);
	layers.showFirst({
		name: "/page_init_base",
		content: <HomeScreen showTour={showTour} />,
	});
	// Saved screens get three seconds to come back before the start goes on without waiting for
	// them.
	const reopening = new InitGate({ name: "reopen", timeLimitSeconds: 3 });
	await layers.connect((screens) =>
		reopening.runWithTimeout(() => reopenScreens(screens)),
	);

	// Its films would take the phone's time from what the first tap opens.
	if (!layers.open.length) keepStill(1500);

	performance.mark("home");
	// Without lasting storage there is no tour. Then over is undefined, and finishStart falls back
	// to its default, a promise already resolved.
	const { over } = hasStorage && !isPrivate ? await showFirstTour() : {};
	await leaveSplash();
	void logScreen("splash");
	startGates.home.complete();
	if (!hasStorage) void showErrorToast(appStrings.storageUnavailable);
	else if (isPrivate)
		void showMessageDialog({
			title: appName,
			message: appStrings.privateWindow({ appName }),
		});
	void finishStart(over);
}

/**
 * Imported on demand, so the tour's code doesn't burden the start.
 */
async function showTour(): Promise<void> {
	const { showTourAgain } = await import("../tour/welcomeNewcomer.ts");
	await showTourAgain();
}

/** Home is drawn beneath; the splash fades when its font is there too, or soon. */
async function leaveSplash(): Promise<void> {
	const splash = document.getElementById("splash");
	if (!splash) return;
	const wait = (milliseconds: number) =>
		new Promise((done) => setTimeout(done, milliseconds));
	await wait(32);
	// The fade begins after 32 + 400 = 432 ms at the latest, even if the font is still loading.
	await Promise.race([document.fonts.ready, wait(400)]);
	splash.classList.add("leaving");
	// Not awaited: the start goes on while the splash fades, and the element goes 300 ms later.
	setTimeout(() => splash.remove(), 300);
}
