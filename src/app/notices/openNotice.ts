import {
	type NoticeSubject,
	noticeParameter,
} from "../../../protocol/notices.ts";
import { followParameter } from "../../account/appLink.ts";
import { endOf, type JobEnd, jobEnds, noteTold } from "../../jobs/jobEnds.ts";
import { resultToolKindOf } from "../../jobs/resultToolKind.ts";
import { storedJobs } from "../../jobs/storedJobs.ts";
import { logAnalyticsEvent } from "../../platform/analytics/logAnalyticsEvent.ts";
import { logWarning } from "../../platform/log/appLog.ts";
import { noteToldOfFriends } from "../../store/friends/newFriends.ts";
import { noteAnswered } from "../../templates/give/awaitedAnswers.ts";
import { layers } from "../../ui/overlay/layerStack.ts";
import { dismissOverlayPanel } from "../../ui/overlay/overlayPanel.ts";
import { navigateToRoute } from "../../ui/routes/routes.tsx";
import { lookAtResult, openProjectOf } from "../jobs/lookAtResult.ts";

/** Opens what a tapped notice tells of, whether it has started the app or found it open. */
export function openTappedNotices(): void {
	followParameter(noticeParameter, (target) => openNotice(target, "initial"));
	navigator.serviceWorker?.addEventListener("message", ({ data }) => {
		if (typeof data?.opens !== "string") return;
		const { searchParams } = new URL(data.opens, location.origin);
		void openNotice(searchParams.get(noticeParameter) ?? "", "background");
	});
	navigator.serviceWorker?.startMessages();
}

async function openNotice(
	target: string,
	status: "initial" | "background",
): Promise<void> {
	const [subject = "", id = ""] = target.split(".");
	const type = "remote_notification";
	logAnalyticsEvent("notif_msg_tap", { type, status, name: subject });
	// Anybody can write an address.
	if (Object.hasOwn(ways, subject)) await ways[subject as NoticeSubject](id);
}

const ways: Record<NoticeSubject, (id: string) => Promise<void>> = {
	job: openJob,
	template: async (id) => {
		await noteAnswered(id);
		await showOwnTemplate(id);
	},
	friends: async () => {
		noteToldOfFriends().catch((error) =>
			logWarning("Friends will be told of once more", error),
		);
		await navigateToRoute("page_referral_status");
	},
};

/** Among the user's own: what was not published is nowhere else. */
export const showOwnTemplate = (tid: string): Promise<void> =>
	navigateToRoute("page_template_feed", {
		tid,
		list: "given",
		source: "notice",
	});

/** The project that it was for, where the result may still be on its way; else the result itself. */
async function openJob(order: string): Promise<void> {
	const job = storedJobs.value.find(
		({ jobId, orderId }) => (orderId ?? jobId) === order,
	);
	if (job?.owner) {
		await openProjectOf(job.owner.projectFolder);
		return;
	}
	const end = endOf(order) ?? (job && (await endWhileAtHome(order)));
	if (!end) return;
	noteTold(end);
	dismissOverlayPanel();
	await lookAtResult(end.path, resultToolKindOf(end.featureName));
}

/** Who goes elsewhere meanwhile is told like everybody. */
function endWhileAtHome(order: string): Promise<JobEnd | undefined> {
	return new Promise((resolve) => {
		const look = () => {
			const end = endOf(order);
			const isGone = !storedJobs.value.some(
				({ jobId, orderId }) => (orderId ?? jobId) === order,
			);
			if (!end && !isGone && layers.open.length === 0) return;
			for (const stop of endings) stop();
			resolve(layers.open.length === 0 ? end : undefined);
		};
		const endings = [jobEnds, storedJobs, layers].map((it) => it.listen(look));
	});
}
