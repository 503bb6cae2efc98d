import { creditsFor, type JobRoute } from "../../../protocol/jobs.ts";
import { getRemoteConfigString } from "../../backend/remoteConfig/remoteConfig.ts";

/** What the server's work costs here, in credits, where anything does. */
export const jobPrice = (route: JobRoute, seconds = 0): number =>
	creditsFor(route, seconds, JSON.parse(getRemoteConfigString("job_prices")));
