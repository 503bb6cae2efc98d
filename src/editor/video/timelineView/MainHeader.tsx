import { appStrings } from "../../../l10n/appStrings.ts";
import { IconButton } from "../../../ui/components/IconButton.tsx";
import { useValueOf } from "../../../ui/useNotifier.ts";
import { leaveToolGroup, openToolGroup } from "../tools/openGroups.ts";
import { useEditorSession } from "../useEditorSession.ts";
import styles from "./Timeline.module.css";

/** The main track's icon opens the tools for its clips, and closes them. */
export function MainHeader() {
	const session = useEditorSession();
	const isOpen = useValueOf(
		session.toolbox.group,
		(group) => group === "editGroup",
	);
	return (
		<span className={styles.mainHeader} data-open={isOpen}>
			<IconButton
				icon="videoTrack"
				// The bar has a button that is called like the tools themselves.
				label={appStrings.clips}
				size={20}
				aria-expanded={isOpen}
				onClick={() => {
					if (session.toolbox.open.value) return;
					if (isOpen) leaveToolGroup(session);
					else openToolGroup(session, "editGroup");
				}}
			/>
		</span>
	);
}
