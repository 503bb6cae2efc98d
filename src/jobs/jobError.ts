/*
 * Turns the status that a job ended with into an error whose message the user can read, and keeps
 * the status on it for callers.
 */
import { jobStatus } from "../../protocol/jobs.ts";
import { appStrings } from "../l10n/appStrings.ts";
import { UserMessageError } from "../ui/process/uiErrors.ts";

/**
 * Each text is looked up only when an error is made, in the strings as they are then.
 */
const reasons: Record<number, () => string> = {
	[jobStatus.shortOfCredits]: () => appStrings.limitReached,
	[jobStatus.nothingSaid]: () => appStrings.nothingSaid,
	[jobStatus.nothingToMend]: () => appStrings.nothingToMend,
	[jobStatus.tookTooLong]: () => appStrings.jobTookTooLong,
	[jobStatus.dearer]: () => appStrings.termsChanged,
	[jobStatus.forgotten]: () => appStrings.jobForgotten,
	[jobStatus.badInput]: () => appStrings.projectMediaUnreadable,
	[jobStatus.busy]: () => appStrings.jobBusy,
	[jobStatus.refused]: () => appStrings.jobRefused,
	[jobStatus.noResult]: () => appStrings.jobWithoutResult,
	[jobStatus.unavailable]: () => appStrings.jobUnavailable,
};

/** A job ended without a result. */
export class JobError extends UserMessageError {
	override name = "JobError";
	constructor(readonly status: number) {
		// A status that the table lacks gets the general message.
		super(reasons[status]?.() ?? appStrings.somethingWentWrong);
	}
}
