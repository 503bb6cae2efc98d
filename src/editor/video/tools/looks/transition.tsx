import { useEffect, useState } from "react";
import { CatalogPanel } from "../../../../content/catalog/CatalogPanel.tsx";
import {
	catalogId,
	itemFiles,
} from "../../../../content/catalog/catalogItem.ts";
import type { MediaItem } from "../../../../content/catalog/contentData.ts";
import { appStrings } from "../../../../l10n/appStrings.ts";
import { logAnalyticsEvent } from "../../../../platform/analytics/logAnalyticsEvent.ts";
import { ValueNotifier } from "../../../../platform/notifier.ts";
import { findItem } from "../../../../project/projectDocument.ts";
import type { ClipTransition } from "../../../../project/timelineItem.ts";
import { SliderRow } from "../../../../ui/components/SliderRow.tsx";
import { useValueOf } from "../../../../ui/useNotifier.ts";
import { transitionShaderAsset } from "../../../looks/effectAssets.ts";
import { effectContents } from "../../../looks/effectContents.ts";
import { useReadAhead } from "../../../looks/useReadAhead.ts";
import { useWhenKept } from "../../../tools/useWhenKept.ts";
import {
	longestTransition,
	shortestTransitionSec,
} from "../../timeline/times/longestTransition.ts";
import { useEditorSession } from "../../useEditorSession.ts";
import type { PanelTool } from "../tool.ts";
import styles from "./transition.module.css";

const catalog =
	"packages/gui_editor_video/assets/video_transitions/config.json";
const sections = ["Soft", "Camera", "Shapes", "Space", "Wild"];
const usualSec = 0.75;

interface TransitionTool extends PanelTool {
	fromId: string;
}

/** Lets a clip of the main track pass into the next one. */
export const transitionAfter = (fromId: string): TransitionTool => ({
	name: "videoTransition",
	icon: "transition",
	worksUnselected: true,
	Panel: TransitionPanel,
	fromId,
});

/** Begins anew with each cut that one goes on to. */
function TransitionPanel() {
	const { toolbox } = useEditorSession();
	const fromId = useValueOf(
		toolbox.open,
		(tool) => (tool as TransitionTool | undefined)?.fromId,
	);
	return fromId && <CutPanel key={fromId} clipId={fromId} />;
}

function CutPanel({ clipId }: { clipId: string }) {
	const session = useEditorSession();
	useReadAhead(catalog);
	const transition = useValueOf(
		session.project,
		(project) => findItem(project, clipId)?.item.transition,
	);
	const [longest] = useState(() =>
		longestTransition(session.project.value, clipId),
	);
	const [seconds] = useState(
		() => new ValueNotifier(transition?.durationSec ?? usualSec),
	);
	const show = (changed: ClipTransition | undefined) =>
		session.previewTransition(clipId, changed);
	// biome-ignore lint/correctness/useExhaustiveDependencies: only what was there at first
	useEffect(() => {
		if (transition) void show(transition);
	}, []);

	useWhenKept(session.toolbox, async () =>
		logAnalyticsEvent("trans_set_confirm"),
	);

	const choose = async (item: MediaItem | undefined, signal: AbortSignal) => {
		const [file] = item ? itemFiles(item) : [];
		if (!item || !file) {
			logAnalyticsEvent("trans_clear_tap");
			return show(undefined);
		}
		const shaderPath = transitionShaderAsset(file);
		await effectContents.load([shaderPath]);
		if (signal.aborted) return;
		if (!effectContents.text(shaderPath))
			throw new Error(`${shaderPath} holds no transition`);
		const {
			name,
			defaultDurationSec = usualSec,
			uniforms = {},
		} = item.metadata;
		// One name for all languages.
		logAnalyticsEvent("trans_type_pick", { name: name?.en ?? "" });
		seconds.value = Math.min(defaultDurationSec, longest);
		await show({ shaderPath, durationSec: seconds.value, uniforms });
	};
	return (
		<div className={styles.panel}>
			<SliderRow
				label={appStrings.transitionDuration}
				range={{
					min: Math.min(shortestTransitionSec, longest),
					max: longest,
					neutral: Math.min(usualSec, longest),
					step: 0.05,
					unit: "s",
				}}
				value={seconds}
				disabled={!transition}
				onInput={() => void session.playback.stopPreviewPlayback()}
				onChange={(durationSec) => {
					seconds.value = durationSec;
					logAnalyticsEvent("trans_dur_change", {
						seconds: durationSec.toFixed(2),
					});
					if (transition) void show({ ...transition, durationSec });
				}}
			/>
			<CatalogPanel
				label={appStrings.transition}
				path={catalog}
				layout="wholeGrid"
				sections={sections}
				chosen={transition && catalogId(transition.shaderPath)}
				onChoose={choose}
			/>
		</div>
	);
}
