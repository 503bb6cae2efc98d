import { useEffect, useState } from "react";
import { ValueNotifier } from "../../../platform/notifier.ts";
import type { TimelineItem } from "../../../project/timelineItem.ts";
import { useEditorSession } from "../useEditorSession.ts";

/**
 * A value of the selected item, followed without rendering: where keyframes move it,
 * it changes with the playhead.
 */
export function useItemValue(
	read: (item: TimelineItem, playheadSec: number) => number | undefined,
): ValueNotifier<number> {
	const session = useEditorSession();
	const now = () => {
		const item = session.selectedItem;
		return item && read(item, session.playback.playhead.value);
	};
	const [value] = useState(() => new ValueNotifier(now() ?? 0));
	// biome-ignore lint/correctness/useExhaustiveDependencies: a panel always reads the same
	useEffect(() => {
		const follow = () => {
			value.value = now() ?? value.value;
		};
		const endings = [session.project, session.playback.playhead].map((holder) =>
			holder.listen(follow),
		);
		return () => {
			for (const end of endings) end();
		};
	}, [session]);
	return value;
}
