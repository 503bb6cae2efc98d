import { useEffect, useEffectEvent, useState } from "react";
import { findItem } from "../../../../project/projectDocument.ts";
import {
	trackGroupNames,
	trackGroups,
} from "../../timeline/tracks/trackGroups.ts";
import { useEditorSession } from "../../useEditorSession.ts";

/** An item that a tool has added is the one to go on with, once the tool is closed. */
export function useSelectWhenKept(clipId: string): void {
	const session = useEditorSession();
	const [opened] = useState(session.selectedId.value);
	const select = useEffectEvent(() => {
		const track = findItem(session.project.value, clipId)?.track;
		if (!track || session.closed.aborted) return;
		// The user may have turned to something else, which has closed the tool.
		const now = session.selectedId.value;
		if (now !== opened && now !== clipId) return;
		const isOf = (group: keyof typeof trackGroups) =>
			trackGroups[group] === track;
		session.focusedGroup.value = trackGroupNames.find(isOf);
		session.selectTimelineItem(clipId);
	});
	useEffect(() => () => select(), []);
}
