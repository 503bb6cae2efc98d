/*
 * Gives a panel the filter clip that it changes: the one in sight that has no effect file, or else
 * an id of its own for a clip still to be made. `within` puts that clip into a project that lacks
 * it, and `onSettled` hands a new one to `items` or takes back one that adjusts nothing.
 */
import { useLayoutEffect, useState } from "react";
import { findItem } from "../../../../project/projectDocument.ts";
import { useValue } from "../../../../ui/useNotifier.ts";
import { addFilterClip } from "../../timeline/edits/addFilter.ts";
import { ItemsInSight } from "../../trials/itemsInSight.ts";
import { useEditorSession } from "../../useEditorSession.ts";
import type { Subject } from "./subject.ts";
import { useSelectWhenKept } from "./useSelectWhenKept.ts";

/**
 * The adjustments in sight: the selected ones, else new ones over the clip at the playhead.
 * New ones are there only while they adjust something.
 */
export function useAdjustedItem(label: string): Subject | undefined {
	const session = useEditorSession();
	const [items] = useState(
		() =>
			new ItemsInSight(
				session,
				"filterClips",
				({ effectFilePath }) => effectFilePath === undefined,
			),
	);
	useLayoutEffect(() => items.follow(), [items]);
	const inSight = useValue(items.clipId);
	const [newId, setNewId] = useState<string>();
	// A new id is taken only where nothing is in sight and the last id is missing or already
	// stands for an item; an unused one is kept.
	useLayoutEffect(() => {
		const isFree = newId && !findItem(session.project.value, newId);
		if (!inSight && !isFree) setNewId(session.takeId("filter"));
	}, [session, inSight, newId]);
	const clipId = inSight || newId;
	useSelectWhenKept(clipId ?? "");
	if (!clipId) return undefined;
	return {
		clipId,
		within: (project) =>
			findItem(project, clipId)
				? project
				: addFilterClip(
						project,
						{ clipId, label, tuneValues: {} },
						session.chosenView,
					),
		onSettled: () => {
			const item = findItem(session.project.value, clipId)?.item;
			if (!item) return;
			if (!inSight) items.add(clipId);
			// One value other than 0 or one keyframe is enough; missing `tuneValues` spread to an
			// empty object.
			const isUsed =
				Object.values({ ...item.tuneValues }).some((value) => value !== 0) ||
				Object.keys(item.keyframes).length > 0;
			if (!isUsed && !items.isSelected) items.takeBack();
		},
	};
}
