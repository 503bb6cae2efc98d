import { type JobRoute, jobKindOf } from "../../protocol/jobs.ts";
import { getRemoteConfigString } from "../backend/remoteConfig/remoteConfig.ts";

/**
 * Who does some work best of those who are there: the engine in the app, unless this phone
 * lacks what it needs, or the server. Nothing when nobody can: then it is not offered.
 */
export function whoDoes(
	route: JobRoute,
	canPhone = true,
): "phone" | "server" | undefined {
	const offered = getRemoteConfigString("offered_jobs").split(" ");
	const canServer = offered.includes(route);
	const { by } = jobKindOf(route);
	// A server has the route only where its maker is there.
	const maker = by.find((maker) => (maker === "phone" ? canPhone : canServer));
	return maker && (maker === "phone" ? "phone" : "server");
}
