import { coverOf, useCovers } from "../../home/projects/covers.ts";
import { openProject } from "../../home/projects/projectActions.tsx";
import {
	type ProjectItem,
	readProjectItem,
} from "../../home/projects/projectItem.ts";
import { appName } from "../../l10n/appName.ts";
import { appStrings } from "../../l10n/appStrings.ts";
import { MediaView } from "../../media/view/MediaView.tsx";
import { usePerson } from "../../people/person.ts";
import { logAnalyticsEvent } from "../../platform/analytics/logAnalyticsEvent.ts";
import { logWarning } from "../../platform/log/appLog.ts";
import type {
	TemplateApplyRecord,
	TemplateApplyStatus,
} from "../../templates/apply/applyRecord.ts";
import {
	failureOf,
	noteToldOf,
	readUnseen,
	statusOf,
} from "../../templates/apply/unseenFilms.ts";
import { TemplatePicture } from "../../templates/feed/TemplatePicture.tsx";
import { Button } from "../../ui/components/Button.tsx";
import { Spinner } from "../../ui/components/Spinner.tsx";
import { DialogFrame } from "../../ui/overlay/DialogFrame.tsx";
import { showAppDialog } from "../../ui/overlay/dialogs.ts";
import { useLayer } from "../../ui/overlay/useLayer.ts";
import styles from "./TemplateResumeDialog.module.css";

/** Offers a filled template whose film its user has not seen; nothing where they have by now. */
export async function offerTemplate(folder: string): Promise<void> {
	const record = await readUnseen(folder);
	const project = record && (await readProjectItem(folder));
	if (!project) return;
	const status = statusOf(folder);
	logAnalyticsEvent("tpl_resume_show", { status });
	const opens = await showAppDialog<boolean>(
		<TemplateResumeDialog record={record} project={project} status={status} />,
	);
	logAnalyticsEvent("tpl_resume_tap", { action: opens ? "open" : "later" });
	if (status !== "processing")
		await noteToldOf(folder).catch((error) =>
			logWarning("The template may be offered again", error),
		);
	if (opens) openProject(project);
}

interface TemplateResumeDialogProps {
	record: TemplateApplyRecord;
	project: ProjectItem;
	status: TemplateApplyStatus;
}

const headings = {
	processing: () => appStrings.inProgress,
	ready: () => appStrings.jobComplete,
	failed: () => appStrings.processingFailed,
};

function TemplateResumeDialog({
	record,
	project,
	status,
}: TemplateResumeDialogProps) {
	const { close } = useLayer<boolean>();
	const { templateName, authorUserId, thumbnailR2Url = null } = record;
	useCovers([project]);
	const cover = coverOf(project);
	const isAtWork = status === "processing";
	return (
		<DialogFrame width={420}>
			<div className={styles.offer}>
				<div className={styles.picture}>
					{cover ? (
						<MediaView path={cover} />
					) : (
						<TemplatePicture path={thumbnailR2Url} />
					)}
				</div>
				<div className={styles.about}>
					<h2>{headings[status]()}</h2>
					<p>
						{authorUserId ? (
							<LineWithAuthor templateName={templateName} uid={authorUserId} />
						) : (
							appStrings.templateFillInterrupted({
								templateName,
								authorName: appName,
							})
						)}
					</p>
					{status === "failed" && <p>{failureOf(project.folder)}</p>}
					{isAtWork && (
						<span className={styles.processing}>
							<Spinner size={16} />
							{appStrings.processing}
						</span>
					)}
				</div>
			</div>
			<div className={styles.buttons}>
				<Button kind="tonal" tone="neutral" onClick={() => close(false)}>
					{isAtWork ? appStrings.ok : appStrings.later}
				</Button>
				{!isAtWork && (
					<Button onClick={() => close(true)}>
						{status === "failed"
							? appStrings.showProject
							: appStrings.checkOutResult}
					</Button>
				)}
			</div>
		</DialogFrame>
	);
}

function LineWithAuthor({
	templateName,
	uid,
}: {
	templateName: string;
	uid: string;
}) {
	const authorName = usePerson(uid)?.name;
	return authorName
		? appStrings.templateFillInterrupted({ templateName, authorName })
		: appStrings.templateFillInterruptedShort({ templateName });
}
