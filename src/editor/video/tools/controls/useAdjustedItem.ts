import { useLayoutEffect, useState } from "react";
import { findItem } from "../../../../project/projectDocument.ts";
import { addFilterClip } from "../../timeline/edits/addFilter.ts";
import { useEditorSession } from "../../useEditorSession.ts";
import type { Subject } from "./subject.ts";
import { useSelectWhenKept } from "./useSelectWhenKept.ts";

/**
 * The selected item of adjustments, else a new one over the clip at the playhead; it is
 * there only while it adjusts something.
 */
export function useAdjustedItem(label: string): Subject | undefined {
	const session = useEditorSession();
	const [subject, setSubject] = useState<Subject>();
	// biome-ignore lint/correctness/useExhaustiveDependencies: the panel stays with its item
	useLayoutEffect(() => {
		const id = session.selectedId.value;
		const found = id && findItem(session.project.value, id);
		if (found && found.track === "filterClips" && !found.item.effectFilePath) {
			setSubject({ clipId: found.item.clipId, within: (project) => project });
			return;
		}
		const clipId = session.takeId("filter");
		setSubject({
			clipId,
			within: (project) =>
				findItem(project, clipId)
					? project
					: addFilterClip(
							project,
							{ clipId, label, tuneValues: {} },
							session.view,
						),
			onSettled: () => {
				const { tuneValues = {}, keyframes } =
					findItem(session.project.value, clipId)?.item ?? {};
				const isUsed =
					Object.values(tuneValues).some((value) => value !== 0) ||
					Object.keys({ ...keyframes }).length > 0;
				if (!isUsed) session.tryOut((project) => project);
			},
		});
	}, [session]);
	useSelectWhenKept(subject?.clipId ?? "");
	return subject;
}
