import { appStrings } from "../l10n/appStrings.ts";
import { showTwoActionDialog } from "../ui/overlay/questions.tsx";
import { awaitedJobs } from "./awaitedJobs.ts";
import { jobWorks } from "./followJobs.ts";
import type { Job } from "./job.ts";

/**
 * Asks before work is stopped whose credits are spent by now: a job, or else what the open
 * screen waits for.
 */
export function agreesToStop(job?: Job): true | Promise<boolean> {
	const awaited = jobWorks.value.filter((work) =>
		awaitedJobs.has(work.purpose),
	);
	const isOwnWork = !job || job.isAwaited;
	const spent = (isOwnWork ? awaited : [job]).find((work) => work.isSpent);
	if (!spent) return true;
	return showTwoActionDialog({
		title: spent.title,
		message: appStrings.spentWhenBegun,
		confirmLabel: appStrings.stopExport,
		dismissLabel: appStrings.continueLabel,
		danger: true,
	});
}
