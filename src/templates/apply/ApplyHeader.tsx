/*
 * Shows the top bar of a filled template, with undo steps and the two ways on: into the full
 * editor or out as an exported film. The bar itself appears at once, and its actions follow when
 * the template has been opened. Both ways are barred while a tool is open in the toolbox that the
 * session shares with the rest of the screen.
 */
import { EditorHeader } from "../../editor/EditorHeader.tsx";
import { exportFilm } from "../../editor/video/export/exportFilm.tsx";
import { StepButtons } from "../../editor/video/StepButtons.tsx";
import { appStrings } from "../../l10n/appStrings.ts";
import { logAnalyticsEvent } from "../../platform/analytics/logAnalyticsEvent.ts";
import { Button } from "../../ui/components/Button.tsx";
import { useLayer } from "../../ui/overlay/useLayer.ts";
import { processUi } from "../../ui/process/processUi.ts";
import { navigateToRoute } from "../../ui/routes/routes.tsx";
import { useValue } from "../../ui/useNotifier.ts";
import styles from "./ApplyHeader.module.css";
import type { TemplateApply } from "./templateApply.ts";

/** The ways out: back, on into the editor, or out of the app with the film. */
export function ApplyHeader({ apply }: { apply: TemplateApply | undefined }) {
	return (
		<EditorHeader toolbox={apply?.session.toolbox}>
			{apply && <Actions apply={apply} />}
		</EditorHeader>
	);
}

function Actions({ apply }: { apply: TemplateApply }) {
	const layer = useLayer();
	const { session, record } = apply;
	const isToolOpen = useValue(session.toolbox.open) !== undefined;
	const { templateId } = useValue(record);
	// The order matters: becomeFilm has to finish before the editor is sent to the same project
	// folder. If it fails, neither the navigation nor the closing happens, and the user stays on
	// this screen.
	const edit = async () => {
		await apply.becomeFilm();
		void navigateToRoute("page_editor_init", {
			projectFolder: session.projectFolder,
		});
		layer.close();
	};
	return (
		<div className={styles.actions}>
			<div className={styles.steps}>
				<StepButtons />
			</div>
			<Button
				kind="tonal"
				tone="neutral"
				size="small"
				disabled={isToolOpen}
				onClick={() => processUi(edit)}
			>
				{appStrings.edit}
			</Button>
			<Button
				size="small"
				disabled={isToolOpen}
				onClick={() => {
					// Logged before the export starts, so this counts taps and not finished films.
					logAnalyticsEvent("tpl_share_tap", { tid: templateId });
					void exportFilm(session, { asSuggested: true });
				}}
			>
				{appStrings.share}
			</Button>
		</div>
	);
}
