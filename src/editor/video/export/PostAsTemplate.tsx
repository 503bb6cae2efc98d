import { appStrings } from "../../../l10n/appStrings.ts";
import { logAnalyticsEvent } from "../../../platform/analytics/logAnalyticsEvent.ts";
import { Button } from "../../../ui/components/Button.tsx";
import { navigateToRoute } from "../../../ui/routes/routes.tsx";
import type { EditorSession } from "../session/editorSession.ts";

interface PostAsTemplateProps {
	session: EditorSession;
	/** Before the page opens. */
	onTap?: () => void;
}

/** Leads to where the film becomes a template for others. */
export function PostAsTemplate({
	session: { projectFolder },
	onTap,
}: PostAsTemplateProps) {
	return (
		<Button
			kind="tonal"
			tone="neutral"
			size="large"
			icon="postAsTemplate"
			onClick={() => {
				logAnalyticsEvent("export_tmpl_tap");
				onTap?.();
				void navigateToRoute("page_save_template", { projectFolder });
			}}
		>
			{appStrings.postAsTemplate}
		</Button>
	);
}
