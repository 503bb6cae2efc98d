import { useValue } from "../../ui/useNotifier.ts";
import { ExportButton } from "./export/ExportButton.tsx";
import styles from "./FilmActions.module.css";
import { StepButtons } from "./StepButtons.tsx";
import { useEditorSession } from "./useEditorSession.ts";

/** The way out with the film, and the steps of a tool whose panel lies over the control bar. */
export function FilmActions() {
	const { toolbox } = useEditorSession();
	const hasSteps = useValue(toolbox.steps) !== undefined;
	return (
		<div className={styles.actions}>
			{hasSteps && (
				<div className={styles.steps}>
					<StepButtons />
				</div>
			)}
			<ExportButton />
		</div>
	);
}
