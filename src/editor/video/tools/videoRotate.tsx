import { appStrings } from "../../../l10n/appStrings.ts";
import type { ProjectState } from "../../../project/projectDocument.ts";
import { Strip } from "../../../ui/components/Strip.tsx";
import { ToolIconButton } from "../../../ui/components/ToolIconButton.tsx";
import { useValueOf } from "../../../ui/useNotifier.ts";
import { glide } from "../session/glide.ts";
import { mirrorClip, turnClip } from "../timeline/edits/reshapeClip.ts";
import { useEditorSession } from "../useEditorSession.ts";
import type { PanelTool } from "./tool.ts";

const glideMs = 300;

/** Turns a clip by quarters, and shows it as in a mirror. */
export const videoRotate: PanelTool = {
	name: "videoRotate",
	icon: "rotateVideo",
	worksOn: ["video", "photo"],
	handles: "everything",
	hidesTimeline: true,
	Panel: RotatePanel,
};

function RotatePanel() {
	const session = useEditorSession();
	const isMirrored = useValueOf(
		session.project,
		() => session.selectedItem?.canvasTransform.mirrored ?? false,
	);
	const change = (
		change: (project: ProjectState, clipId: string) => ProjectState,
	) => {
		const id = session.selectedId.value;
		if (id) session.change((project) => change(project, id));
	};
	return (
		<Strip label={appStrings.rotate}>
			<ToolIconButton
				icon="rotateVideo"
				onClick={() => {
					const id = session.selectedId.value;
					change((project, id) => turnClip(project, id, 90));
					if (id)
						glide(session, glideMs, (project, rest) =>
							turnClip(project, id, -90 * rest),
						);
				}}
			/>
			<ToolIconButton
				icon="mirror"
				selected={isMirrored}
				onClick={() => change(mirrorClip)}
			/>
		</Strip>
	);
}
