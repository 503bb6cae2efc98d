import { useState } from "react";
import type { TemplateCard } from "../../../protocol/templates/templates.ts";
import { appStrings } from "../../l10n/appStrings.ts";
import { logAnalyticsEvent } from "../../platform/analytics/logAnalyticsEvent.ts";
import { Button } from "../../ui/components/Button.tsx";
import { Icon } from "../../ui/icons/Icon.tsx";
import { navigateToRoute } from "../../ui/routes/routes.tsx";
import { useValue } from "../../ui/useNotifier.ts";
import { Author } from "./Author.tsx";
import { compactCount } from "./compactCount.ts";
import { PreviewFilm } from "./PreviewFilm.tsx";
import styles from "./TemplatePage.module.css";
import { markedTemplate } from "./templateMarks.ts";

interface TemplatePageProps {
	template: TemplateCard;
	/** It is in sight, and not on its way in or out. */
	isCurrent: boolean;
}

/** A template as it looks when it is filled, and what one can do with it. */
export function TemplatePage({ template, isCurrent }: TemplatePageProps) {
	const { id: tid, name, authorName, totalDurationSec } = template;
	const [marked] = useState(() => markedTemplate(tid));
	const { likeCount, isLikedByMe, isSavedByMe } = useValue(marked.marks);
	const use = () => {
		logAnalyticsEvent("tpl_use_tap", { tid });
		void navigateToRoute("page_template_slot_picker", { tid });
	};
	return (
		<div className={styles.page}>
			<PreviewFilm template={template} isCurrent={isCurrent} />
			<div className={styles.over}>
				<div className={styles.about}>
					<h1 dir="auto">{name}</h1>
					<Author name={authorName} size={20} />
					<p className={styles.facts}>
						<Icon name="clock" size={16} />
						{appStrings.templateSeconds({
							count: Math.round(totalDurationSec),
						})}
						<Icon name="heart" size={16} />
						{compactCount(likeCount)}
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

interface MarkProps {
	icon: "heart" | "bookmark";
	label: string;
	isOn: boolean;
	onClick: () => void;
}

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
