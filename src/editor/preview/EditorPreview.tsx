import { PreviewFrame } from "../../ui/preview/PreviewFrame.tsx";
import { useValueOf } from "../../ui/useNotifier.ts";
import { useEditorSession } from "../useEditorSession.ts";

/** The project's picture at the playhead. */
export function EditorPreview() {
	const { project } = useEditorSession();
	const width = useValueOf(project, ({ canvasWidth }) => canvasWidth);
	const height = useValueOf(project, ({ canvasHeight }) => canvasHeight);
	return <PreviewFrame width={width} height={height} />;
}
