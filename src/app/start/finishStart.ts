import { version } from "../../../package.json";
import { followFirstLink } from "../../account/appLink.ts";
import { receiveWhatWaits } from "../../account/signIn.tsx";
import { signInAdvice } from "../../account/signInAdvice.ts";
import { followRemoteConfig } from "../../backend/remoteConfig/remoteConfig.ts";
import { accountFiles } from "../../backend/storage/accountFiles.ts";
import { connectCloudStorage } from "../../backend/storage/cloudStorage.ts";
import { followSyncedFiles } from "../../backend/storage/syncedFiles.ts";
import { looksAndSounds } from "../../content/catalog/looksAndSounds.ts";
import { offerRoom } from "../../editor/room/makeRoom.ts";
import { localFolderExists } from "../../platform/files/localFolders.ts";
import { logInfo, logWarning } from "../../platform/log/appLog.ts";
import { startAppUpdates } from "../../platform/offline/appUpdate.ts";
import { keepOffline } from "../../platform/offline/keepOffline.ts";
import { runtimeStore } from "../../platform/preferences/stores.ts";
import { startGates } from "../../platform/startGates.ts";
import { followStore } from "../../store/followStore.ts";
import { newFriends } from "../../store/friends/newFriends.ts";
import { loadAllIcons } from "../../ui/icons/drawings.ts";
import { prepareRoute } from "../../ui/routes/routes.tsx";
import { followClosing } from "../closedApp.tsx";
import { keepProjects } from "../keepProjects.ts";
import { newVersion } from "../newVersion.ts";
import { offerNotices } from "../notices/offerNotices.tsx";
import { openTappedNotices } from "../notices/openNotice.ts";
import { openTemplatesForOperator } from "../notices/openTemplatesForOperator.ts";
import { followNotices } from "../notices/phoneNotices.ts";
import { tellOfTemplates } from "../notices/tellOfTemplates.tsx";
import { rateUs } from "../rating/rateUs.tsx";
import {
	findInterrupted,
	interruptedTemplates,
} from "../resume/interruptedTemplates.ts";
import { speakUp } from "../speakUp.ts";
import { watchForTakeover } from "../takenOverNotice.ts";
import { usageQuestion } from "../usage/usageQuestion.ts";

/** What the app may say by itself, the most important first. */
const ownConcerns = [
	interruptedTemplates,
	keepProjects,
	usageQuestion,
	newVersion,
	signInAdvice,
	newFriends,
	rateUs,
];

/**
 * What the app makes ready while the user already looks at home, or at the tour. What somebody
 * has come for waits until that is over.
 */
export async function finishStart(
	tourOver: Promise<unknown> = Promise.resolve(),
): Promise<void> {
	noteRun().catch((error) => logWarning("This run is not counted", error));
	const configured = followRemoteConfig();
	connectCloudStorage(accountFiles);
	followSyncedFiles();
	followStore(async (name) => {
		const { showWalkthrough } = await import("../tour/showWalkthrough.tsx");
		// One of a name leads to the plans, the usual one to what is chosen in it.
		const tour = name
			? await showWalkthrough(name, { onEnd: () => {} })
			: await showWalkthrough("plc_onboarding");
		await tour?.closed;
	});
	openTappedNotices();
	openTemplatesForOperator();
	followNotices();
	offerNotices();
	tellOfTemplates();
	const linkFollowed = followFirstLink(tourOver).catch((error) => {
		logWarning("The account is not known yet", error);
		return false;
	});
	followClosing();
	offerRoom();
	watchForTakeover();
	void Promise.all([linkFollowed, configured]).then(([hadLink]) => {
		// Whoever came for something has had their share of questions.
		if (hadLink) return;
		void receiveWhatWaits();
		void findInterrupted();
		speakUp(ownConcerns);
	});
	void startAppUpdates().then(() => keepOffline(looksAndSounds));
	// The editor shows many; until then there is time to fetch them.
	loadAllIcons().catch(() => {});
	await startGates.engine.runWithTimeout(async () => {
		const { activeCompositorEngine, setActiveCompositorEngine } = await import(
			"../../native/compositorEngine.ts"
		);
		setActiveCompositorEngine();
		// So that a project opens as soon as it is tapped. Whoever begins the first one chooses
		// files meanwhile.
		if (!localFolderExists("projects/")) return;
		activeCompositorEngine()?.prepare();
		prepareRoute("page_editor_init");
	});
	if (!localFolderExists("projects/")) return;
	const { restClosedPhotos } = await import(
		"../../editor/photo/session/closedPhotos.ts"
	);
	await restClosedPhotos();
}

async function noteRun(): Promise<void> {
	const runCount = await runtimeStore.incrementCounter("runCount");
	if (!runtimeStore.getDateTimePreference("appInstallTime"))
		await runtimeStore.setDateTimePreference("appInstallTime", new Date());
	const before = runtimeStore.getStringPreference("appVersion");
	if (before !== version)
		await runtimeStore.setStringPreference("appVersion", version);
	logInfo(`Run count: ${runCount}`);
	logInfo(`App version: ${version}`);
	logInfo(`Device info: ${navigator.userAgent}`);
}
