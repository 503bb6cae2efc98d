/*
 * Carries out the requests of remotely described screens by name, and passes over names it doesn't
 * know. Whatever arrives with them is of unknown type, so links, kinds and event names are checked
 * before anything is done with them. What was begun is not awaited, and nothing is answered.
 */
import { openSignInSheet } from "../../account/signIn.tsx";
import { logAnalyticsEvent } from "../../platform/analytics/logAnalyticsEvent.ts";
import { launchExternalUrl } from "../../platform/launchExternalUrl.ts";
import type { OnEvent } from "../../remoteUi/runtime/arguments.ts";
import { processUi } from "../../ui/process/processUi.ts";
import { openPage } from "../../ui/routes/openPage.ts";
import { canNotify, setNotices } from "../notices/phoneNotices.ts";

/**
 * Tied to both ends: wt_intro_tap fits, wt_intro_tap_x doesn't, as the middle part takes no
 * underscore.
 */
const eventName =
	/^[a-z0-9]{1,6}_[a-z0-9]{1,8}_(tap|pick|change|skip|confirm|submit|play|gen|create|start|done|fail|recv|show|download|share|save|nav)$/;

/** Whether a screen may have this counted, such as "wt_intro_tap". */
const parseRemoteUiEventName = (name: string): boolean =>
	name.length <= 30 && eventName.test(name);

/** Only the app itself knows these. */
const ownParameters = [
	"name",
	"funnel",
	"feat",
	"tier",
	"trig_feat",
	"trig_funnel",
];

/** All that a screen can have the app do, besides turning pages. */
export const handleRemoteUiAction: OnEvent = (name, data) => {
	if (name === "login") void openSignInSheet();
	else if (name === "permission") {
		if (data.kind === "notifications" && canNotify())
			void processUi(() => setNotices(true));
	} else if (name === "openUrl") open(data.url);
	else if (name === "log") count(data);
	else if (name === "pageShow")
		logAnalyticsEvent("wt_page_show", {
			index: Math.trunc(Number(data.index ?? 0)),
		});
};

/**
 * Two words stand for the app's own pages. Other addresses need http: or https: in front, so
 * mailto: and relative ones do nothing.
 */
function open(url: unknown): void {
	if (url === "terms") void openPage("terms-of-use");
	else if (url === "privacy") void openPage("privacy-policy");
	else if (typeof url === "string" && /^https?:/.test(url))
		launchExternalUrl(url);
}

function count({ name, ...data }: Record<string, unknown>): void {
	if (typeof name !== "string" || !parseRemoteUiEventName(name)) return;
	// The question itself is counted where it is asked.
	if (name === "nd_notif_show") return;
	// What doesn't fit is left out, not refused: the event is still counted with what remains.
	const parameters = Object.entries(data).filter(
		([key, value]) =>
			!ownParameters.includes(key) &&
			(typeof value === "string" || typeof value === "number"),
	);
	logAnalyticsEvent(name, Object.fromEntries(parameters));
}
