import { agentMode } from "../platform/log/agentMode.ts";
import { captureErrors } from "./capturedErrors.ts";

/** For as long as the page lives. */
export function enableAgentMode(): void {
	if (agentMode.active) return;
	agentMode.active = true;
	captureErrors();
}
