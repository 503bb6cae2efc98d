import {
	type KeyframeEasing,
	keyframeEasings,
} from "../../../../engine/keyframes/easings.ts";
import { appStrings } from "../../../l10n/appStrings.ts";
import { logAnalyticsEvent } from "../../../platform/analytics/logAnalyticsEvent.ts";
import { Strip } from "../../../ui/components/Strip.tsx";
import { useValueOf } from "../../../ui/useNotifier.ts";
import {
	easingAtPlayhead,
	setKeyframeEasingAtPlayhead,
} from "../session/keyframesAtPlayhead.ts";
import { useEditorSession } from "../useEditorSession.ts";
import { EasingCurve } from "./EasingCurve.tsx";
import styles from "./keyframeEasing.module.css";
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
	const current = useValueOf(session.project, (project) =>
		easingAtPlayhead(project, session.selectedId.value, session.view),
	);
	const choose = (easing: KeyframeEasing) => {
		const id = session.selectedId.value;
		if (!id) return;
		logAnalyticsEvent("ctlbar_kfease_pick", { easing });
		const edit = setKeyframeEasingAtPlayhead(easing);
		session.change((project) => edit(project, id, session.view));
	};
	return (
		<Strip
			label={appStrings.easing}
			selected={current}
			className={styles.strip}
		>
			{keyframeEasings.map((easing, index) => (
				<button
					key={easing}
					type="button"
					className={styles.easing}
					aria-label={appStrings.easingNumber({ number: index + 1 })}
					aria-pressed={easing === current}
					onClick={() => choose(easing)}
				>
					<EasingCurve easing={easing} />
				</button>
			))}
		</Strip>
	);
}
