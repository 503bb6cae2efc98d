import { agentMode } from "../platform/log/agentMode.ts";
import { busy } from "../ui/overlay/busy.ts";

const calmMs = 800;
/** Films that play never come to rest. */
const longestUnrestMs = 4000;
/** Agents give up a call after a minute. */
const longestWorkMs = 30_000;

type Event = (typeof agentMode.events)[number];

let seen: Event | undefined;
/** Work that went on before. */
let earlier: readonly Element[] = [];

const progressBars = () => [
	...document.querySelectorAll("#root > :not([inert]) [role=progressbar]"),
];

/** What the user waits for since `beginToWatch`, if anything. */
function work(): string | undefined {
	const bar = progressBars().find((bar) => !earlier.includes(bar));
	return busy.shown ? (busy.shown.label ?? "") : bar && (bar.ariaLabel ?? "");
}

/** From now on `whatHappened` tells of what comes. */
export function beginToWatch(): void {
	seen = agentMode.events.at(-1);
	earlier = progressBars();
}

/** Waits until the app has done what it was asked for, and tells what the user has seen of it. */
export async function whatHappened(): Promise<string[]> {
	await comeToRest();
	const fresh = agentMode.events.slice(
		seen ? agentMode.events.lastIndexOf(seen) + 1 : 0,
	);
	const told = fresh.flatMap((event) => sentenceOf(event) ?? []);
	const unfinished = work();
	if (unfinished !== undefined)
		told.push(
			`The app is still at work${unfinished && ` (${unfinished})`}: wait_for tells when that is done.`,
		);
	return [...new Set(told)];
}

function sentenceOf(event: Event): string | undefined {
	switch (event.stream) {
		case "prompter":
			return `The app said: ${event.text}`;
		case "routes":
			return event.route
				? `${event.action === "push" ? "Opened" : "Left"} ${event.route}.`
				: undefined;
		case "logs":
			return event.level === "error"
				? `An error was logged: ${event.text}${event.error ? ` (${event.error})` : ""}`
				: undefined;
	}
}

async function comeToRest(): Promise<void> {
	let lastChange = performance.now();
	const observer = new MutationObserver(() => {
		lastChange = performance.now();
	});
	observer.observe(document, {
		subtree: true,
		childList: true,
		attributes: true,
		characterData: true,
	});
	const start = performance.now();
	let lastWork = start;
	try {
		for (;;) {
			await new Promise((done) => setTimeout(done, 50));
			const now = performance.now();
			if (work() !== undefined) {
				if (now - start > longestWorkMs) return;
				lastWork = now;
			} else if (now - Math.max(lastWork, lastChange) > calmMs) return;
			else if (now - lastWork > longestUnrestMs) return;
		}
	} finally {
		observer.disconnect();
	}
}
