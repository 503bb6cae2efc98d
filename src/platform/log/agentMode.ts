type DebugEvent = Record<string, unknown>;

const keptEvents = 100;

/** Whether automation drives the app, and what it reads of the app's doings. */
export const agentMode = {
	active: false,
	events: [] as DebugEvent[],
};

/** Keeps the latest events of all streams ("logs", "analytics", "prompter", "routes") for automation. */
export function recordDebugEvent(stream: string, fields: DebugEvent): void {
	if (!agentMode.active) return;
	agentMode.events.push({ stream, ...fields });
	if (agentMode.events.length > keptEvents) agentMode.events.shift();
}
