import { version } from "../../../package.json";
import {
	type Crash,
	ownName,
	type UsageEvent,
	type UsageReport,
	usageParameters,
	usagePath,
} from "../../../protocol/usage.ts";
import {
	type AnalyticsBackend,
	analyticsBackends,
	type EventParameters,
} from "../../platform/analytics/backends.ts";
import { crashHooks } from "../../platform/log/appLog.ts";
import { ValueNotifier } from "../../platform/notifier.ts";
import {
	runtimeStore,
	userPreferences,
} from "../../platform/preferences/stores.ts";
import { hasPremium, isSelling } from "../../store/plan/premium.ts";
import { layers } from "../../ui/overlay/layerStack.ts";
import { currentSession, takeSeenMs } from "./attention.ts";
import { crashOf } from "./crashOf.ts";
import { noteSteps, takeKilledSteps } from "./killedPage.ts";
import { isUsageOpen, usagePhone } from "./usageConsent.ts";

const sendAfterMs = 20_000;
const mostEvents = 100;
const mostCrashes = 20;
const keptSteps = 10;
/** What waits for the user's answer. */
const heldKey = "heldUsage";

interface NotedEvent {
	name: string;
	parameters?: EventParameters;
	at: number;
	seenMs: number;
}

let events: NotedEvent[] = [];
let crashes: Crash[] = [];
let steps: string[] = [];
let timer: ReturnType<typeof setTimeout> | undefined;

const ownServer: AnalyticsBackend = {
	name: "OwnServer",
	ready: new ValueNotifier(true),
	async logEvent(name, parameters) {
		noteStep(name);
		events.push({ name, parameters, at: Date.now(), seenMs: takeSeenMs() });
		if (events.length > mostEvents) events.shift();
		sendSoon();
	},
	// There is an event of it, too.
	async logScreenView() {},
	// Whose phone it is does not matter.
	async setUserId() {},
};

/**
 * Tells the makers what breaks and what is used, once the user agrees. Until they are asked it is
 * kept on the phone, and goes with their answer.
 */
export function followUsage(): void {
	let stops: (() => void)[] = [];
	const ignore = crashHooks.record;
	const follow = () => {
		const isNoted = usagePhone() !== undefined || isUsageOpen();
		if (isNoted === stops.length > 0) {
			// They may have just agreed.
			if (usagePhone()) sendSoon();
			return;
		}
		for (const stop of stops) stop();
		stops = [];
		if (isNoted) {
			const { events: heldEvents = [], crashes: heldCrashes = [] } =
				runtimeStore.getMapPreference(heldKey) ?? {};
			events = heldEvents as NotedEvent[];
			crashes = heldCrashes as Crash[];
			analyticsBackends.push(ownServer);
			crashHooks.record = noteCrash;
			const hide = () => document.hidden && void send();
			document.addEventListener("visibilitychange", hide);
			stops = [
				layers.observe((action, { options }) => {
					if (options.name) noteStep(`${action} ${options.name}`);
				}),
				() => document.removeEventListener("visibilitychange", hide),
			];
			const killed = takeKilledSteps();
			if (killed) addCrash({ kind: "Killed", frames: [] }, killed);
			return;
		}
		// What is not sent yet never will be.
		analyticsBackends.splice(analyticsBackends.indexOf(ownServer), 1);
		crashHooks.record = ignore;
		[events, crashes, steps] = [[], [], []];
		noteSteps(undefined);
		forgetHeld();
	};
	userPreferences.listen(follow);
	follow();
}

/** Everything of it is in memory, too. */
function forgetHeld(): void {
	if (!runtimeStore.getMapPreference(heldKey)) return;
	void runtimeStore.removePreference(heldKey);
}

function noteStep(step: string): void {
	steps = [...steps, step].slice(-keptSteps);
	noteSteps(steps);
}

const noteCrash = (error: unknown, stack: string): void =>
	addCrash(crashOf(error, stack), steps);

/** What breaks again and again must not keep other crashes from being told. */
function addCrash(
	{ kind, frames }: Pick<Crash, "kind" | "frames">,
	steps: string[],
): void {
	const known = crashes.find(
		(other) => other.kind === kind && String(other.frames) === String(frames),
	);
	if (known) Object.assign(known, { steps, count: known.count + 1 });
	else if (crashes.length < mostCrashes)
		crashes.push({ kind, frames, steps, count: 1 });
	sendSoon();
}

function sendSoon(): void {
	timer ??= setTimeout(send, sendAfterMs);
}

async function send(): Promise<void> {
	clearTimeout(timer);
	timer = undefined;
	if (!(events.length || crashes.length)) return;
	const phone = usagePhone();
	if (!phone) {
		if (isUsageOpen())
			await runtimeStore.setMapPreference(heldKey, { events, crashes });
		return;
	}
	const sent = { events, crashes };
	[events, crashes] = [[], []];
	forgetHeld();
	const report: UsageReport = {
		phone,
		version,
		browser: navigator.userAgent.slice(0, 400),
		session: currentSession(),
		tier: isSelling() ? (hasPremium() ? "pro" : "free") : undefined,
		events: sent.events.map(cleaned),
		crashes: sent.crashes,
	};
	try {
		const { status } = await fetch(usagePath, {
			method: "POST",
			// The server shall not even know whose phone it is.
			credentials: "omit",
			// It may be the last that the page does.
			keepalive: true,
			body: JSON.stringify(report),
		});
		if (status === 429 || status >= 500)
			throw new Error(`The server answered ${status}`);
	} catch {
		// It waits for the next time; whoever has changed their mind since has nothing to tell.
		if (!usagePhone()) return;
		events = [...sent.events, ...events].slice(-mostEvents);
		crashes = [...sent.crashes, ...crashes].slice(0, mostCrashes);
	}
}

/** Only what the server may know of an event. */
function cleaned({
	name,
	parameters = {},
	at,
	seenMs,
}: NotedEvent): UsageEvent {
	const known = Object.entries(parameters).filter(
		([key, value]) =>
			usageParameters.includes(key) &&
			(typeof value === "string"
				? ownName.test(value)
				: Number.isFinite(value)),
	);
	const ago = Math.max(0, Math.round((Date.now() - at) / 1000));
	return { name, parameters: Object.fromEntries(known), ago, seenMs };
}
