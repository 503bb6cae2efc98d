import { useEffect, useState } from "react";
import { appStrings } from "../../l10n/appStrings.ts";
import { logAnalyticsEvent } from "../../platform/analytics/logAnalyticsEvent.ts";
import type { ProjectState } from "../../project/projectDocument.ts";
import { IconButton } from "../../ui/components/IconButton.tsx";
import { useValue, useValueOf } from "../../ui/useNotifier.ts";
import { editUi } from "../editUi.ts";
import { keyframeButtons } from "./timeline/keyframes/keyframesAtPlayhead.ts";
import { trackGroupNames, trackGroups } from "./timeline/tracks/trackGroups.ts";
import { keyframeEasing } from "./tools/keyframeEasing.tsx";
import { startTool } from "./tools/startTool.ts";
import { useEditorSession } from "./useEditorSession.ts";

/** For the way from the keyframe at the playhead to the next one. */
export function EasingButton() {
	const session = useEditorSession();
	const { onKeyframe, onLastKeyframe } = useKeyframesAtPlayhead();
	if (!onKeyframe || onLastKeyframe) return null;
	return (
		<IconButton
			icon="easing"
			label={appStrings.easing}
			size={22}
			onClick={() => {
				logAnalyticsEvent("ctlbar_kfease_tap");
				// What an open tool has moved is what is eased now.
				if (session.toolbox.open.value?.keyframedProperties)
					session.toolbox.keep();
				startTool(session, keyframeEasing);
			}}
		/>
	);
}

/** Sets or removes the selected item's keyframe. */
export function KeyframeButton() {
	const session = useEditorSession();
	const { keyframesAvailable, onKeyframe } = useKeyframesAtPlayhead();
	if (!keyframesAvailable) return null;
	return onKeyframe ? (
		<IconButton
			icon="keyframeDelete"
			label={appStrings.deleteKeyframe}
			size={22}
			onClick={() => {
				logAnalyticsEvent("ctlbar_kfdel_tap");
				void editUi(() => session.deleteKeyframeAtPlayhead());
			}}
		/>
	) : (
		<IconButton
			icon="keyframeAdd"
			label={appStrings.addKeyframe}
			size={22}
			onClick={() => {
				logAnalyticsEvent("ctlbar_kfadd_tap");
				void editUi(() => session.addKeyframeAtPlayhead());
			}}
		/>
	);
}

/** Marks the keyframes of all items as long as a finger holds it. */
export function InspectButton() {
	const { project, inspectsKeyframes } = useEditorSession();
	const isInspecting = useValue(inspectsKeyframes);
	const isUseful = useValueOf(project, hasKeyframes);
	const [end] = useState(() => () => {
		inspectsKeyframes.value = false;
	});
	useEffect(() => end, [end]);
	if (!isUseful) return null;
	return (
		<IconButton
			icon={isInspecting ? "keyframeInspecting" : "keyframeInspect"}
			label={appStrings.showKeyframes}
			size={22}
			onPointerDown={(event) => {
				event.currentTarget.setPointerCapture(event.pointerId);
				logAnalyticsEvent("ctlbar_kfinsp_tap");
				inspectsKeyframes.value = true;
			}}
			onPointerUp={end}
			onPointerCancel={end}
			onContextMenu={(event) => event.preventDefault()}
		/>
	);
}

function hasKeyframes(project: ProjectState): boolean {
	const tracks = trackGroupNames.map((group) => project[trackGroups[group]]);
	return [project.videoClips, ...tracks].some((items) =>
		items.some(({ keyframeTimes }) => keyframeTimes.length > 0),
	);
}

function useKeyframesAtPlayhead() {
	const session = useEditorSession();
	const { project, playback } = session;
	const selectedId = useValue(session.selectedId);
	useValue(project);
	const now = () => keyframeButtons(project.value, selectedId, session.view);
	// The playhead moves with every frame; only these answers draw the button again.
	const keyframesAvailable = useValueOf(
		playback.playhead,
		() => now().keyframesAvailable,
	);
	const onKeyframe = useValueOf(playback.playhead, () => now().onKeyframe);
	const onLastKeyframe = useValueOf(
		playback.playhead,
		() => now().onLastKeyframe,
	);
	return {
		keyframesAvailable,
		onKeyframe,
		onLastKeyframe,
	};
}
