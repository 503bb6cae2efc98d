import { processUi } from "../app/processUi.ts";
import { appStrings } from "../l10n/appStrings.ts";
import { logAnalyticsEvent } from "../platform/analytics/logAnalyticsEvent.ts";
import { IconButton } from "../ui/components/IconButton.tsx";
import { useValue, useValueOf } from "../ui/useNotifier.ts";
import { keyframeButtons } from "./session/keyframesAtPlayhead.ts";
import { keyframeEasing } from "./tools/keyframeEasing.tsx";
import { startTool } from "./tools/startTool.ts";
import { useEditorSession } from "./useEditorSession.ts";

/** For the selected item: sets or removes its keyframe at the playhead. */
export function KeyframeButtons() {
	const session = useEditorSession();
	const { project, playback } = session;
	const selectedId = useValue(session.selectedId);
	useValue(project);
	const at = () => keyframeButtons(project.value, selectedId, session.view);
	const onKeyframe = useValueOf(playback.playhead, () => at().onKeyframe);
	const canEase = useValueOf(
		playback.playhead,
		() => at().onKeyframe && !at().onLastKeyframe,
	);
	if (!at().keyframesAvailable) return null;
	return (
		<>
			{canEase && (
				<IconButton
					icon="easing"
					label={appStrings.easing}
					size={22}
					onClick={() => {
						logAnalyticsEvent("ctlbar_kfease_tap");
						startTool(session, keyframeEasing);
					}}
				/>
			)}
			{onKeyframe ? (
				<IconButton
					icon="keyframeDelete"
					label={appStrings.deleteKeyframe}
					size={22}
					onClick={() => {
						logAnalyticsEvent("ctlbar_kfdel_tap");
						void processUi(() => session.deleteKeyframeAtPlayhead());
					}}
				/>
			) : (
				<IconButton
					icon="keyframeAdd"
					label={appStrings.addKeyframe}
					size={22}
					onClick={() => {
						logAnalyticsEvent("ctlbar_kfadd_tap");
						void processUi(() => session.addKeyframeAtPlayhead());
					}}
				/>
			)}
		</>
	);
}
