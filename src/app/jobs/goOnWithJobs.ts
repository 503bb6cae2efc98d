/*
 * Registers who places the results of each kind of job, then starts telling of ended jobs and
 * following those under way. Each owner imports its code when called, which keeps the editors out
 * of the start.
 */
import { followJobs } from "../../jobs/followJobs.ts";
import { registerJobOwner } from "../../jobs/jobOwners.ts";
import { announceJobs } from "./announceJobs.tsx";

/** What the server works out for the user goes on, whichever project it is for. */
export function goOnWithJobs(): void {
	for (const kind of ["clip", "captions"] as const)
		registerJobOwner(kind, async () => {
			const { placeInClosedFilm } = await import(
				"../../editor/video/clipJobs/byServer/placeInClosedFilm.ts"
			);
			return placeInClosedFilm;
		});
	registerJobOwner("style", async () => {
		const { placeStyleResult } = await import(
			"../../ai/styles/placeStyleResult.ts"
		);
		return placeStyleResult;
	});
	registerJobOwner("photo", async () => {
		const { placeInClosedPhoto } = await import(
			"../../editor/photo/serverJobs/placeInClosedPhoto.ts"
		);
		return placeInClosedPhoto;
	});
	// Owners are registered by now, so a job followed from here finds its own.
	announceJobs();
	followJobs();
}
