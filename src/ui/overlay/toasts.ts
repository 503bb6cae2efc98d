import { recordToastForAgent } from "../../platform/log/agentMode.ts";
import { ValueNotifier } from "../../platform/notifier.ts";
import { onceLookedAt } from "./onceLookedAt.ts";

interface Toast {
	text: string;
	kind: "success" | "error";
	/** Ends it before its time; it never closes anything else. */
	close: () => void;
}

/** In milliseconds. Good news need no more than a glance, whatever went wrong is read slowly. */
const times = {
	success: { shortest: 2000, ofSign: 50 },
	error: { shortest: 4000, ofSign: 90 },
};

/** How long it takes to read a text; signs that say a syllable or a word take longer. */
function readingTime(text: string, kind: Toast["kind"]): number {
	const { shortest, ofSign } = times[kind];
	const wide = /[\p{sc=Han}\p{sc=Hiragana}\p{sc=Katakana}\p{sc=Hangul}]/gu;
	const signs = text.replace(wide, "sign").length;
	return Math.max(shortest, signs * ofSign);
}

/** The toast on screen. */
export const currentToast = new ValueNotifier<Toast | undefined>(undefined);

let lastShown: Promise<void> = Promise.resolve();
/** On screen or to come: fifty taps that fail alike need one message. */
const unfinished = new Map<string, Promise<void>>();

/** Shows a message until it can be read, after those before it; resolves when it is gone. */
export function showToast(text: string, success = true): Promise<void> {
	const kind = success ? "success" : "error";
	recordToastForAgent(kind, text);
	const same = unfinished.get(text);
	if (same) return same;
	lastShown = lastShown
		.then(() => showNow(text, kind))
		.then(() => void unfinished.delete(text));
	unfinished.set(text, lastShown);
	return lastShown;
}

function showNow(text: string, kind: Toast["kind"]): Promise<void> {
	return new Promise((done) => {
		const close = () => {
			callOff();
			if (currentToast.value === toast) currentToast.value = undefined;
			done();
		};
		const callOff = onceLookedAt(readingTime(text, kind), close);
		const toast: Toast = { text, kind, close };
		currentToast.value = toast;
	});
}

export function showSuccessToast(text: string): Promise<void> {
	return showToast(text, true);
}

export function showErrorToast(text: string): Promise<void> {
	return showToast(text, false);
}

/** Ends a message that is on screen but says nothing any more. */
export function withdrawToast(text: string | undefined): void {
	const { value: toast } = currentToast;
	if (toast?.text === text) toast?.close();
}
