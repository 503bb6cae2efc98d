import { jobStatus } from "../../protocol/jobs.ts";
import { appStrings } from "../l10n/appStrings.ts";
import { UserMessageError } from "../ui/process/uiErrors.ts";

const reasons: Record<number, () => string> = {
	[jobStatus.shortOfCredits]: () => appStrings.limitReached,
	[jobStatus.tookTooLong]: () => appStrings.jobTookTooLong,
	[jobStatus.badInput]: () => appStrings.projectMediaUnreadable,
};

/** What the user reads of a job that ended without a result. */
export const failureText = (status: number = jobStatus.failed): string =>
	reasons[status]?.() ?? appStrings.somethingWentWrong;

export class JobError extends UserMessageError {
	override name = "JobError";
	constructor(readonly status: number) {
		super(failureText(status));
	}
}
