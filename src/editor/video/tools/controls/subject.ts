import { useState } from "react";
import type { ProjectState } from "../../../../project/projectDocument.ts";
import { useEditorSession } from "../../useEditorSession.ts";

/** The item that a panel changes; a new one comes to be with the first change. */
export interface Subject {
	clipId: string;
	/** The project with the item in it. */
	within: (project: ProjectState) => ProjectState;
	/** A finger that changed a value is up. */
	onSettled?: () => void;
}

/** What was selected when the panel opened. */
export function useSelectedItem(): Subject {
	const session = useEditorSession();
	const [subject] = useState(() => ({
		clipId: session.selectedId.value ?? "",
		within: (project: ProjectState) => project,
	}));
	return subject;
}
