import { jobWorks } from "../jobs/followJobs.ts";
import { RunningJobs } from "../jobs/RunningJobs.tsx";
import { appStrings } from "../l10n/appStrings.ts";
import { useValue } from "../ui/useNotifier.ts";
import styles from "./HomeJobs.module.css";
import { useAtRest } from "./useAtRest.ts";

/** All that the server works out for the user, whatever it is for. Nothing while it does nothing. */
export function HomeJobs() {
	const jobs = useAtRest(useValue(jobWorks));
	if (!jobs.length) return null;
	return (
		<section className={styles.jobs}>
			<h2>{appStrings.processing}</h2>
			<RunningJobs jobs={jobs} showPictures />
		</section>
	);
}
