/*
 * Shows two buttons for settings of the project. Both read their flag from the session's project
 * and change it through the session, so the component keeps no state of its own and follows
 * changes made elsewhere, too.
 */
import { appStrings } from "../../../l10n/appStrings.ts";
import { Icon } from "../../../ui/icons/Icon.tsx";
import { useValueOf } from "../../../ui/useNotifier.ts";
import { editUi } from "../../editUi.ts";
import { useEditorSession } from "../useEditorSession.ts";
import styles from "./SideColumn.module.css";

/** Before the first clip: the project's sound, and whether texts follow their clips. */
export function SideColumn() {
	const session = useEditorSession();
	const isMuted = useValueOf(session.project, (project) => project.isMuted);
	const linkMode = useValueOf(session.project, (project) => project.linkMode);
	// The first button's icon and text name what a press will do, while aria-pressed and
	// aria-checked tell the present state.
	return (
		<div className={styles.column}>
			<button
				type="button"
				className={styles.mute}
				aria-pressed={isMuted}
				onClick={() => session.toggleMute()}
			>
				<Icon name={isMuted ? "unmute" : "mute"} size={22} />
				{isMuted ? appStrings.unmute : appStrings.mute}
			</button>
			<button
				type="button"
				role="switch"
				className={styles.link}
				aria-checked={linkMode}
				aria-label={appStrings.linkMode}
				onClick={() => editUi(() => session.setLinkMode(!linkMode))}
			>
				<Icon name="unlinked" size={16} />
				<Icon name="linked" size={16} />
			</button>
		</div>
	);
}
