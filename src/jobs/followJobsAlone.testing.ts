import { followJobs } from "./followJobs.ts";

/**
 * Follows the jobs until the page closes, once no other test does: the device remembers them
 * for all pages, and each would do what another one asks for.
 */
export const followJobsAlone = (): Promise<void> =>
	new Promise((done) => {
		void navigator.locks.request("a test follows jobs", () => {
			followJobs();
			done();
			return new Promise(() => {});
		});
	});
