import type { EditorSession } from "../../src/editor/video/session/editorSession.ts";

/** A preview begins without looks that take longer to read; films that are saved wait for them. */
export async function waitForLooks({ sync }: EditorSession): Promise<void> {
	const missing = await sync.findUnreadable();
	if (missing.length) throw new Error(`There is no ${missing.join(", ")}.`);
	await sync.scheduleTimelineSync();
}
