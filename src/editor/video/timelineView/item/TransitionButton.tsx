import { appStrings } from "../../../../l10n/appStrings.ts";
import { logAnalyticsEvent } from "../../../../platform/analytics/logAnalyticsEvent.ts";
import type { ClipTransition } from "../../../../project/timelineItem.ts";
import { formatDecimal } from "../../../../ui/formatDecimal.ts";
import { Icon } from "../../../../ui/icons/Icon.tsx";
import type { EditorSession } from "../../session/editorSession.ts";
import { transitionAfter } from "../../tools/looks/transition.tsx";
import { startTool } from "../../tools/startTool.ts";
import styles from "./TransitionButton.module.css";

interface TransitionButtonProps {
	session: EditorSession;
	/** The clip that passes into this one. */
	fromId: string;
	transition?: ClipTransition;
	/** How long it really is: clips may be too short for what was chosen. */
	transitionSec: number;
	/** How long the clip is that it leads into. */
	clipSec: number;
}

/** Between two clips: how one passes into the other, and for how long. */
export function TransitionButton({
	session,
	fromId,
	transition,
	transitionSec,
	clipSec,
}: TransitionButtonProps) {
	const seconds = transition && `${formatDecimal(transitionSec, 2)} s`;
	return (
		<button
			type="button"
			className={transition ? styles.passage : styles.cut}
			style={transition && { width: `${(100 * transitionSec) / clipSec}%` }}
			aria-label={[appStrings.transition, seconds].filter(Boolean).join(", ")}
			onClick={() => {
				logAnalyticsEvent("trans_btn_tap", {
					has_existing: String(transition !== undefined),
				});
				const { toolbox } = session;
				// Whoever goes on to the next cut has chosen for this one.
				if (toolbox.open.value?.name === "videoTransition") toolbox.keep();
				startTool(session, transitionAfter(fromId));
			}}
		>
			{transition && <Icon name="transition" size={20} />}
			{seconds}
		</button>
	);
}
