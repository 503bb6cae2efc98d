import { processUi } from "../../app/processUi.ts";
import { ToolIconButton } from "../../ui/components/ToolIconButton.tsx";
import { useValue } from "../../ui/useNotifier.ts";
import { useEditorSession } from "../useEditorSession.ts";
import styles from "./ToolBar.module.css";

/** What can be done at the playhead or with the selected item. */
export function ToolBar() {
	const session = useEditorSession();
	const selectedId = useValue(session.selectedId);
	return (
		<div className={styles.bar}>
			<ToolIconButton
				icon="splitVideo"
				onClick={() => processUi(() => session.splitAtPlayhead())}
			/>
			<ToolIconButton
				icon="deleteItem"
				disabled={!selectedId}
				onClick={() =>
					selectedId && processUi(() => session.deleteTimelineItem(selectedId))
				}
			/>
		</div>
	);
}
