/*
 * Covers the app with a dialog that can't be dismissed while remote config reports maintenance or
 * a minimum version above this one. The decision is taken at start and again whenever the config,
 * the open layers or the busy state send news. Maintenance ends when a retry finds the flag gone;
 * the update dialog is given no way to close, and its button ends in a reload.
 */
import { version } from "../../package.json";
import { isAppVersionBelow } from "../../protocol/appVersion.ts";
import {
	configureRemoteConfig,
	getRemoteConfigString,
	remoteConfigBool,
	remoteConfigConfigured,
} from "../backend/remoteConfig/remoteConfig.ts";
import { appStrings } from "../l10n/appStrings.ts";
import { updateReady } from "../platform/offline/appUpdate.ts";
import { Button } from "../ui/components/Button.tsx";
import { SlideIn } from "../ui/motion/SlideIn.tsx";
import { busy } from "../ui/overlay/busy.ts";
import { showAppDialog } from "../ui/overlay/dialogs.ts";
import { layers } from "../ui/overlay/layerStack.ts";
import { processUi } from "../ui/process/processUi.ts";
import styles from "./UpdateNotice.module.css";

/**
 * Upper limit of the wait in update, so that the reload comes even if no new version is ever
 * reported.
 */
const longestUpdateMs = 15_000;

const isUnderMaintenance = () => remoteConfigBool("appMaintenanceMode");
const isTooOld = () =>
	isAppVersionBelow(version, getRemoteConfigString("appMinVersion"));

/**
 * Closes the app where the operator says so, for a while or until it is updated. What is open
 * can be finished first, and who has no connection is left alone.
 */
export function followClosing(): void {
	let isShown = false;
	const look = async () => {
		if (isShown || !remoteConfigConfigured.value) return;
		// Nothing is lost by leaving here: layers and busy are both listened to, so their next
		// news brings another look.
		if (layers.open.length > 0 || busy.isRunning) return;
		if (!isUnderMaintenance() && !isTooOld()) return;
		// Set before the dialog opens, since news arriving while it stands would otherwise put a
		// second one on top.
		isShown = true;
		await showAppDialog(
			(close) => (isTooOld() ? <TooOld /> : <Maintenance onOver={close} />),
			{ barrierColor: "transparent", dismissible: false },
		);
		isShown = false;
		// News during the dialog was dropped because of isShown, so the state is checked afresh,
		// for example when maintenance has ended but this version is now too old.
		void look();
	};
	for (const news of [remoteConfigConfigured, layers, busy]) news.listen(look);
	void look();
}

function Maintenance({ onOver }: { onOver: () => void }) {
	const tryAgain = async () => {
		await configureRemoteConfig();
		if (!isUnderMaintenance()) onOver();
	};
	return (
		<div className={styles.notice}>
			<SlideIn id="maintenance">
				<h2>{appStrings.maintenanceTitle}</h2>
				<p>{appStrings.maintenanceBody}</p>
				<Button wide onClick={() => processUi(tryAgain)}>
					{appStrings.retry}
				</Button>
			</SlideIn>
		</div>
	);
}

function TooOld() {
	return (
		<div className={styles.notice}>
			<SlideIn id="too old">
				<h2>{appStrings.updateRequired}</h2>
				<p>{appStrings.mustUpdateApp}</p>
				<Button wide onClick={() => processUi(update)}>
					{appStrings.updateNow}
				</Button>
			</SlideIn>
		</div>
	);
}

async function update(): Promise<void> {
	const registration = await navigator.serviceWorker?.getRegistration();
	await registration?.update();
	// Without a registration no update can arrive, and the reload follows at once. Otherwise the
	// first of the two, news or 15 seconds, ends the wait; the later call to done has no effect.
	if (registration && !updateReady.value)
		await new Promise<void>((done) => {
			updateReady.listen(done);
			setTimeout(done, longestUpdateMs);
		});
	location.reload();
}
