import { useEffect, useState } from "react";
import type { TemplateCard } from "../../protocol/templates/templates.ts";
import { shippedTemplates } from "../content/shippedTemplates.ts";
import { appLocale } from "../l10n/appLocale.ts";
import { appStrings } from "../l10n/appStrings.ts";
import { MediaView } from "../media/view/MediaView.tsx";
import { logAnalyticsEvent } from "../platform/analytics/logAnalyticsEvent.ts";
import { useReducedMotion } from "../ui/motion/useReducedMotion.ts";
import { navigateToRoute, prepareRoute } from "../ui/routes/routes.tsx";
import { useValue } from "../ui/useNotifier.ts";
import { whenStill } from "../ui/whenStill.ts";
import { HomeSection } from "./HomeSection.tsx";
import styles from "./Templates.module.css";

const mostTemplates = 8;

/** Films that one only has to fill: some of them here, and the way to all others. */
export function Templates() {
	const isStill = useReducedMotion();
	const [templates, setTemplates] = useState<readonly TemplateCard[]>();
	const language = useValue(appLocale);
	// biome-ignore lint/correctness/useExhaustiveDependencies: each language has its own names for them
	useEffect(() => {
		void shippedTemplates().then(setTemplates);
	}, [language]);
	useEffect(
		() =>
			// Their code would be read while the page moves in.
			whenStill(() => {
				prepareRoute("page_browse_templates");
				prepareRoute("page_template_feed");
			}),
		[],
	);
	// Their room is kept until they are there.
	const shown = templates?.slice(0, mostTemplates) ?? [];
	if (templates && !shown.length) return null;
	return (
		<HomeSection
			title={appStrings.templates}
			onSeeAll={() => {
				logAnalyticsEvent("home_tpl_tap");
				void navigateToRoute("page_browse_templates");
			}}
		>
			<div className={styles.row}>
				{shown.map(({ id: tid, name, previewR2Url, thumbnailR2Url }) => (
					<button
						key={tid}
						type="button"
						className={styles.card}
						onClick={() =>
							navigateToRoute("page_template_feed", { tid, source: "home" })
						}
					>
						<MediaView
							path={previewR2Url ?? ""}
							poster={thumbnailR2Url ?? undefined}
							video={{ paused: isStill }}
						/>
						<span className={styles.name}>{name}</span>
					</button>
				))}
			</div>
		</HomeSection>
	);
}
