// Runs before the app in pages that agents drive, and is in no build of it.
import { appTools } from "./appTools.ts";
import { enableAgentMode } from "./enableAgentMode.ts";
import { beginToWatch, whatHappened } from "./happenings.ts";

const page = { tools: appTools, beginToWatch, whatHappened };

type AgentPage = typeof page;

declare global {
	var agentPage: AgentPage;
}

enableAgentMode();
globalThis.agentPage = page;
