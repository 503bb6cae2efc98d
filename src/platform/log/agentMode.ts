type DebugEvent = Record<string, unknown>;

interface ToastRecord {
	type: string;
	text: string;
	/** Local date and time, as ISO 8601 text. */
	time: string;
}

/** Whether automation drives the app, and what it reads of the app's doings. */
export const agentMode = {
	active: false,
	/** The latest 100 events of all streams. */
	events: [] as DebugEvent[],
	/** The latest 50 messages that the user saw, oldest first. */
	toasts: [] as ToastRecord[],
};

/** Released builds know no automation. Scripts that Node runs have no such object. */
const canBeDriven = !!import.meta.env && import.meta.env.DEV;

export const isAgentModeActive = (): boolean => canBeDriven && agentMode.active;

/** Keeps an event of a stream ("logs", "analytics", "prompter", "routes") for automation. */
export function recordDebugEvent(stream: string, fields: DebugEvent): void {
	if (!canBeDriven || !agentMode.active) return;
	agentMode.events.push({ stream, ...fields });
	if (agentMode.events.length > 100) agentMode.events.shift();
}

/** Messages vanish faster than automation can look, so it reads them here. */
export function recordToastForAgent(type: string, text: string): void {
	if (!canBeDriven || !agentMode.active) return;
	const now = new Date();
	const local = new Date(now.getTime() - now.getTimezoneOffset() * 60_000);
	const record = { type, text, time: local.toISOString().slice(0, -1) };
	agentMode.toasts.push(record);
	if (agentMode.toasts.length > 50) agentMode.toasts.shift();
	recordDebugEvent("prompter", { ...record });
}
