import { remoteConfigBool } from "../../backend/remoteConfig/remoteConfig.ts";
import { whoDoes } from "../../jobs/whoDoes.ts";
import type { PanelTool } from "./tool.ts";

/** Whether the operator leaves a tool on, and somebody can do its work. */
export function isOffered({
	remoteFlag,
	route,
}: Pick<PanelTool<unknown>, "remoteFlag" | "route">): boolean {
	if (remoteFlag && !remoteConfigBool(remoteFlag)) return false;
	return !route || Boolean(whoDoes(route));
}
