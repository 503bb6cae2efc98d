import { useEffect, useEffectEvent, useState } from "react";
import type { KeyframeEasing } from "../../../../engine/keyframes/easings.ts";
import { CatalogPanel } from "../../../content/catalog/CatalogPanel.tsx";
import { itemId } from "../../../content/catalog/catalogItem.ts";
import type { MediaItem } from "../../../content/catalog/contentData.ts";
import { appStrings } from "../../../l10n/appStrings.ts";
import { logAnalyticsEvent } from "../../../platform/analytics/logAnalyticsEvent.ts";
import { useValueOf } from "../../../ui/useNotifier.ts";
import {
	easedSpan,
	easingAtPlayhead,
	setKeyframeEasingAtPlayhead,
} from "../timeline/keyframes/keyframesAtPlayhead.ts";
import { useEditorSession } from "../useEditorSession.ts";
import { EasingPreview } from "./controls/EasingPreview.tsx";
import type { PanelTool } from "./tool.ts";

/** How a movement runs from the keyframe at the playhead to the next one. */
export const keyframeEasing: PanelTool = {
	name: "keyframeEasing",
	editName: "keyframe easing",
	icon: "easing",
	Panel: EasingPanel,
};

function EasingPanel() {
	const session = useEditorSession();
	// The playhead leaves the keyframe while a choice is played.
	const [{ clipId, view }] = useState({
		clipId: session.selectedId.value ?? "",
		view: session.view,
	});
	const easingNow = () => easingAtPlayhead(session.project.value, clipId, view);
	const [before] = useState(easingNow);
	const current = useValueOf(session.project, easingNow);
	const logEnd = useEffectEvent(() => {
		const easing = easingNow();
		if (easing === before) logAnalyticsEvent("ctlbar_kfease_skip");
		else if (easing) logAnalyticsEvent("ctlbar_kfease_pick", { easing });
	});
	useEffect(() => () => logEnd(), []);

	const choose = async (item: MediaItem | undefined) => {
		const { playback } = session;
		if (!item) return;
		const easing = itemId(item) as KeyframeEasing;
		logAnalyticsEvent("ctlbar_kfease_tap", { easing });
		const ease = setKeyframeEasingAtPlayhead(easing);
		session.tryOut((project) => ease(project, clipId, view));
		const [from, to] = easedSpan(session.project.value, clipId, view);
		await playback.playPreviewRange(from, to - from);
	};
	return (
		<CatalogPanel
			label={appStrings.easing}
			path="packages/gui_editor_video/assets/keyframe_easings/config.json"
			layout="wholeGrid"
			tileSize={{ width: 80, height: 60 }}
			chosen={current}
			onChoose={choose}
			Preview={EasingPreview}
		/>
	);
}
