import { appStrings } from "../../../../l10n/appStrings.ts";
import { Button } from "../../../../ui/components/Button.tsx";
import { useValueOf } from "../../../../ui/useNotifier.ts";
import { useEditorSession } from "../../useEditorSession.ts";
import styles from "./UnmuteButton.module.css";

/**
 * For tools that add sounds: in a muted film none would be heard, and the timeline's own
 * button is mostly out of sight.
 */
export function UnmuteButton({ disabled }: { disabled?: boolean }) {
	const session = useEditorSession();
	const isMuted = useValueOf(session.project, (project) => project.isMuted);
	if (!isMuted) return null;
	return (
		<Button
			size="small"
			kind="tonal"
			tone="neutral"
			icon="unmute"
			className={styles.unmute}
			disabled={disabled}
			onClick={() => session.toggleMute()}
		>
			{appStrings.unmute}
		</Button>
	);
}
