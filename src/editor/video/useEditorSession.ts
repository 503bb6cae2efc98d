import { createContext, useContext } from "react";
import type { EditorSession } from "./session/editorSession.ts";

export const EditorSessionContext = createContext<EditorSession | undefined>(
	undefined,
);

/** The project that the surrounding editor screen has open. */
export function useEditorSession(): EditorSession {
	const session = useContext(EditorSessionContext);
	if (!session) throw new Error("No project is open here");
	return session;
}
