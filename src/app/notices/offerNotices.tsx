import { awaitedJobs } from "../../jobs/awaitedJobs.ts";
import { storedJobs } from "../../jobs/storedJobs.ts";
import { appStrings } from "../../l10n/appStrings.ts";
import { runtimeStore } from "../../platform/preferences/stores.ts";
import { hasInvited } from "../../store/friends/shareInvitation.ts";
import { isAnswerAwaited } from "../../templates/give/awaitedAnswers.ts";
import { Button } from "../../ui/components/Button.tsx";
import { layers } from "../../ui/overlay/layerStack.ts";
import {
	dismissOverlayPanel,
	overlayPanel,
	showOverlayPanel,
} from "../../ui/overlay/overlayPanel.ts";
import { neverCovers, processUi } from "../../ui/process/processUi.ts";
import { Banner } from "./Banner.tsx";
import { canNotify, setNotices, wantsNotices } from "./phoneNotices.ts";

/**
 * Offers to tell of a film that is worked on, once the app could be closed meanwhile (photos are
 * done too soon for that), of a template that waits for its answer, and of friends who come. A no
 * is a no for good.
 */
export function offerNotices(): void {
	const isWorking = () =>
		storedJobs.value.some(
			({ state, jobId, route }) =>
				state === "working" &&
				route.startsWith("/video/") &&
				!awaitedJobs.has(jobId),
		);
	const offer = () => {
		if (wantsNotices() !== undefined || !canNotify()) return;
		if (Notification.permission === "denied") return;
		const isWaiting = isAnswerAwaited() || hasInvited.value;
		if (document.hidden || overlayPanel.value) return;
		if (!isWorking() && !isWaiting) return;
		// One question at a time.
		if (layers.open.some(({ options }) => options.kind === "dialog")) return;
		for (const stop of endings) stop();
		const reason = isWorking()
			? appStrings.notifyVideoReady
			: appStrings.notificationPermissionBody;
		showOverlayPanel(<NoticeOffer reason={reason} />, {
			id: "notices",
			displayTime: 20_000,
			// Below the sign of the job that it is about, which has a picture on some pages.
			offset: 152,
			onRefuse: () => setNotices(false),
		});
		// What it is about may be done first, and then there is news to show in its place.
		const stop = storedJobs.listen(() => {
			if (isWorking() || isWaiting) return;
			stop();
			if (overlayPanel.value?.id === "notices") dismissOverlayPanel();
		});
	};
	const endings = [
		storedJobs,
		runtimeStore,
		hasInvited,
		overlayPanel,
		layers,
	].map((it) => it.listen(offer));
	offer();
}

function NoticeOffer({ reason }: { reason: string }) {
	const answer = (wanted: boolean) => {
		dismissOverlayPanel();
		void processUi(() => setNotices(wanted), { delay: neverCovers });
	};
	return (
		<Banner
			answer={
				<Button size="small" onClick={() => answer(true)}>
					{appStrings.allow}
				</Button>
			}
			onClose={() => answer(false)}
		>
			{reason}
		</Banner>
	);
}
