import { useEffect, useState } from "react";
import { ValueNotifier } from "../../../../platform/notifier.ts";
import { findItem } from "../../../../project/projectDocument.ts";
import {
	itemProperties,
	type PropertyName,
} from "../../timeline/keyframes/itemProperties.ts";
import { itemValueAt } from "../../timeline/keyframes/valuesAtPlayhead.ts";
import { useEditorSession } from "../../useEditorSession.ts";

/**
 * A value of an item, followed without rendering: where keyframes move it, it changes with
 * the playhead. An item that is still to come has the value that changes nothing.
 */
export function useItemValue(
	clipId: string,
	property: PropertyName,
): ValueNotifier<number> {
	const session = useEditorSession();
	const now = () => {
		// While the film plays, too, a finger's change holds.
		const item = findItem(session.touched, clipId)?.item;
		const shown =
			item && itemValueAt(item, property, session.playback.chosenSec);
		return shown ?? itemProperties[property].range?.neutral ?? 0;
	};
	const [value] = useState(() => new ValueNotifier(now()));
	// biome-ignore lint/correctness/useExhaustiveDependencies: `now` reads what is listed
	useEffect(() => {
		const follow = () => {
			value.value = now();
		};
		follow();
		const endings = [session.project, session.playback.playhead].map((holder) =>
			holder.listen(follow),
		);
		return () => {
			for (const end of endings) end();
		};
	}, [session, clipId, property]);
	return value;
}
