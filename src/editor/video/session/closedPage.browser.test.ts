import { beforeAll, expect, test } from "vitest";
import { loadLocalFiles } from "../../../platform/files/localFiles.ts";
import { setProcessingPixelBudget } from "../../../project/clips/videoInfo.ts";
import { projectDocumentEquals } from "../../../project/projectEquality.ts";
import { RecordingEngine } from "../film/recordingEngine.testing.ts";
import { createVideoProject } from "./createVideoProject.ts";
import type { EditingPageHost } from "./editingPage.testing.ts";
import { EditorSession } from "./editorSession.ts";

beforeAll(async () => {
	await loadLocalFiles();
	setProcessingPixelBudget(2560 * 1440);
});

test("a project opens at its last edit, whenever its page was closed", async () => {
	const engine = new RecordingEngine();
	const projectFolder = await createVideoProject(
		new File(["a video"], "picked.mov"),
		engine,
	);
	for (const closeAfterMs of [1000, 1003, 1011, 1040, 1090, 1170]) {
		const errors: unknown[] = [];
		const host: EditingPageHost = {
			projectFolder,
			states: [],
			failed: (error) => errors.push(error),
		};
		Object.assign(window, { host });
		const page = document.createElement("iframe");
		page.srcdoc = `<script type="module" src="/src/editor/video/session/editingPage.testing.ts"></script>`;
		document.body.append(page);
		await expect.poll(() => host.states.length).toBeGreaterThan(3);
		await new Promise((done) => setTimeout(done, closeAfterMs));
		const closedAt = Date.now();
		page.remove();

		const session = await EditorSession.open(projectFolder, engine);
		expect(errors).toEqual([]);
		// A busy disk needs a moment for each edit; after a second it has it.
		const safe = host.states.findLastIndex(({ at }) => at < closedAt - 1000);
		expect(
			host.states
				.slice(Math.max(0, safe))
				.some(({ state }) =>
					projectDocumentEquals(session.project.value, state),
				),
		).toBe(true);
		await session.close();
	}
});
