/*
 * Shows one template over the whole page: its film, name, author and facts, with buttons to like,
 * save and use it. Likes and saves live in an object that markedTemplate gives for the id; a
 * toggle goes there, and its marks redraw the page. When the author is known, there is one more
 * button, which deletes the user's own template or reports that of another. Whether the film plays
 * depends on isCurrent, which is just passed on.
 */
import { useState } from "react";
import type { TemplateCard } from "../../../protocol/templates/templates.ts";
import { currentAccount } from "../../backend/account/account.ts";
import { callCloudFunction } from "../../backend/callCloudFunction.ts";
import { appStrings } from "../../l10n/appStrings.ts";
import { reportToOperator } from "../../people/reports.tsx";
import { logAnalyticsEvent } from "../../platform/analytics/logAnalyticsEvent.ts";
import { Button } from "../../ui/components/Button.tsx";
import { Icon } from "../../ui/icons/Icon.tsx";
import { showTwoActionDialog } from "../../ui/overlay/questions.tsx";
import { showSuccessToast } from "../../ui/overlay/toasts.ts";
import { useLayer } from "../../ui/overlay/useLayer.ts";
import { succeeds } from "../../ui/process/processUi.ts";
import { navigateToRoute } from "../../ui/routes/routes.tsx";
import { useValue } from "../../ui/useNotifier.ts";
import { Author } from "./Author.tsx";
import { compactCount } from "./compactCount.ts";
import { PreviewFilm } from "./PreviewFilm.tsx";
import styles from "./TemplatePage.module.css";
import { removeFromFeed } from "./templateFeed.ts";
import { markedTemplate } from "./templateMarks.ts";

interface TemplatePageProps {
	template: TemplateCard;
	/** It is in sight, and not on its way in or out. */
	isCurrent: boolean;
}

/** A template as it looks when it is filled, and what one can do with it. */
export function TemplatePage({ template, isCurrent }: TemplatePageProps) {
	const { id: tid, name, authorUserId: uid, totalDurationSec } = template;
	const { slotCountVideo, slotCountImageOverlay } = template;
	// Looked up once per mount. That suits the pager, which keys its pages by template id, so
	// another template gets a page of its own.
	const [marked] = useState(() => markedTemplate(tid));
	const { likeCount, isLikedByMe, isSavedByMe } = useValue(marked.marks);
	const use = () => {
		logAnalyticsEvent("tpl_use_tap", { tid });
		// Both counts have to be 0: a single video or picture slot makes this false. The slot
		// picker is told of it along with the id.
		const isOfWords = slotCountVideo === 0 && slotCountImageOverlay === 0;
		void navigateToRoute("page_template_slot_picker", { tid, isOfWords });
	};
	// Without an author id the name is no button, and there is nothing to delete or report. The
	// seconds are rounded, so 7.4 is told as 7. Likes are compared with 0 because React would
	// print a bare 0.
	return (
		<div className={styles.page}>
			<PreviewFilm template={template} isCurrent={isCurrent} />
			<div className={styles.over}>
				<div className={styles.about}>
					<h1 dir="auto">{name}</h1>
					{template.description && (
						<p dir="auto" className={styles.description}>
							{template.description}
						</p>
					)}
					{uid ? (
						<button
							type="button"
							className={styles.author}
							onClick={() => navigateToRoute("page_profile", { uid })}
						>
							<Author template={template} size={24} />
						</button>
					) : (
						<Author template={template} size={24} />
					)}
					<p className={styles.facts}>
						<Icon name="clock" size={16} />
						{appStrings.templateSeconds({
							count: Math.round(totalDurationSec),
						})}
						{likeCount > 0 && (
							<>
								<Icon name="heart" size={16} />
								{compactCount(likeCount)}
							</>
						)}
					</p>
				</div>
				<div className={styles.marks}>
					<Mark
						icon="heart"
						label={appStrings.like}
						isOn={isLikedByMe}
						onClick={() => marked.toggleLike()}
					/>
					<Mark
						icon="bookmark"
						label={appStrings.save}
						isOn={isSavedByMe}
						onClick={() => marked.toggleSave()}
					/>
					{uid && <AuthorsAction tid={tid} uid={uid} />}
				</div>
			</div>
			<div className={styles.use}>
				<Button size="large" wide onClick={use}>
					{appStrings.useTemplate}
				</Button>
			</div>
		</div>
	);
}

/** Its author may delete it, and all others report it. */
function AuthorsAction({ tid, uid }: { tid: string; uid: string }) {
	const layer = useLayer();
	// Without an account the id is undefined and equals no uid, so the button then offers to
	// report.
	const isOwn = useValue(currentAccount)?.id === uid;
	const askToRemove = async () => {
		const isSure = await showTwoActionDialog({
			title: appStrings.deleteLabel,
			message: appStrings.deleteItemQuestion,
			confirmLabel: appStrings.deleteLabel,
			danger: true,
		});
		// Only wrapped here: nothing is sent until succeeds runs it, which happens after the user
		// has confirmed.
		const remove = () => callCloudFunction("template_delete", { tid });
		// A "no" ends here before any call is made. When the call fails, the page stays open and
		// the template stays in the feed.
		if (!isSure || !(await succeeds(remove))) return;
		// The layer is closed before the template leaves the feed. The pager goes by index, so in
		// an open one the next template would slip into its place.
		layer.close();
		removeFromFeed(tid);
		void showSuccessToast(appStrings.itemDeleted);
	};
	// Label, icon and action all hang on isOwn and have to change together.
	return (
		<button
			type="button"
			className={styles.mark}
			aria-label={isOwn ? appStrings.deleteLabel : appStrings.report}
			onClick={() => (isOwn ? askToRemove() : reportToOperator({ tid }))}
		>
			<Icon name={isOwn ? "deleteItem" : "report"} size={26} />
		</button>
	);
}

interface MarkProps {
	/**
	 * Mark builds the name of the filled icon from this, heart to heartFilled, so a further icon
	 * needs such a twin.
	 */
	icon: "heart" | "bookmark";
	label: string;
	isOn: boolean;
	onClick: () => void;
}

/**
 * It keeps no state: the filled icon and aria-pressed follow isOn, which changes only when the
 * marks do.
 */
function Mark({ icon, label, isOn, onClick }: MarkProps) {
	return (
		<button
			type="button"
			className={styles.mark}
			aria-label={label}
			aria-pressed={isOn}
			onClick={onClick}
		>
			<Icon name={isOn ? `${icon}Filled` : icon} size={30} />
		</button>
	);
}
