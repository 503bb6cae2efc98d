import type { ReactNode } from "react";
import { AskToSignIn } from "../jobs/AskToSignIn.tsx";
import { awaitedJobs } from "../jobs/awaitedJobs.ts";
import { jobWorks } from "../jobs/followJobs.ts";
import { RunningJobs } from "../jobs/RunningJobs.tsx";
import { appStrings } from "../l10n/appStrings.ts";
import type { Feature } from "../project/feature.ts";
import { CreditsButton } from "../store/StoreButtons.tsx";
import { IconButton } from "../ui/components/IconButton.tsx";
import { SidePanelScreenScaffold } from "../ui/screen/SidePanelScreenScaffold.tsx";
import { ToolPanel } from "../ui/screen/ToolPanel.tsx";
import { TopBar } from "../ui/screen/TopBar.tsx";
import { useValue } from "../ui/useNotifier.ts";
import styles from "./AiScreen.module.css";
import { openCreations } from "./creations/openCreations.ts";
import { creationKindOf, useCreations } from "./creations/useCreations.ts";

interface AiScreenProps {
	feature: Feature;
	title: string;
	/** What the tool works on, or has made. */
	children: ReactNode;
	panel: ReactNode;
}

/** The frame of a tool that has a screen of its own: the picture, the controls, and the way to what it made. */
export function AiScreen({ feature, title, children, panel }: AiScreenProps) {
	const kind = creationKindOf(feature);
	const creations = useCreations(kind);
	const works = useValue(jobWorks).filter(
		({ job }) => job?.featureName === feature,
	);
	const jobs = works.filter(({ purpose }) => !awaitedJobs.has(purpose));
	return (
		<SidePanelScreenScaffold
			bar={
				<TopBar title={title}>
					<CreditsButton />
					{creations.length > 0 && (
						<IconButton
							icon="folder"
							label={appStrings.creations}
							onClick={() => openCreations(kind)}
						/>
					)}
				</TopBar>
			}
			panel={
				<ToolPanel>
					<div className={styles.panel}>{panel}</div>
				</ToolPanel>
			}
		>
			<div className={styles.stage}>
				{jobs.length > 0 && (
					<div className={styles.jobs}>
						<RunningJobs jobs={jobs} showPictures />
					</div>
				)}
				{children}
				{works.map((job) => (
					<AskToSignIn key={job.purpose} job={job} />
				))}
			</div>
		</SidePanelScreenScaffold>
	);
}
