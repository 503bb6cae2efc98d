/*
 * Renders the cut panel over a session with a recording engine and checks that a second tap on the
 * transparent button calls off the search for a green wall. The picture that the search needs is
 * held back until then, so that its late arrival can be seen to change nothing.
 */
import { createRoot } from "react-dom/client";
import { beforeAll, expect, test } from "vitest";
import { loadLocalFiles } from "../../../../platform/files/localFiles.ts";
import { setProcessingPixelBudget } from "../../../../project/clips/videoInfo.ts";
import { RecordingEngine } from "../../film/recordingEngine.testing.ts";
import { createVideoProject } from "../../session/createVideoProject.ts";
import { EditorSession } from "../../session/editorSession.ts";
import { EditorSessionContext } from "../../useEditorSession.ts";
import { cut } from "./cut.tsx";

beforeAll(async () => {
	await loadLocalFiles();
	setProcessingPixelBudget(2560 * 1440);
});

test("as long as nobody knows how a subject is cut out, ✓ waits, and another tap calls it off", async () => {
	const engine = new RecordingEngine();
	const video = new File(["a video"], "picked.mov");
	const folder = await createVideoProject(video, engine);
	const session = await EditorSession.open(folder, engine);
	session.selectTimelineItem(await session.addMediaOverlay(video));
	// Replaced by the promise's own `resolve`; until it is called, `pictureAt` gives no picture
	// and the search can't end.
	let show = () => {};
	const shown = new Promise<void>((resolve) => {
		show = resolve;
	});
	// Nothing in it is green, so an answer that still counted would lead on to cutting out the
	// subject.
	const white = new ImageData(new Uint8ClampedArray(32 * 18 * 4).fill(255), 32);
	engine.pictureAt = () => shown.then(() => createImageBitmap(white));

	const { toolbox } = session;
	toolbox.toggle(cut);
	const host = document.body.appendChild(document.createElement("div"));
	const root = createRoot(host);
	root.render(
		<EditorSessionContext value={session}>
			<cut.Panel />
		</EditorSessionContext>,
	);
	await expect.poll(() => host.querySelector("button")).toBeTruthy();
	const [transparent] = host.querySelectorAll("button");
	transparent?.click();
	await expect.poll(() => toolbox.isWorking.value).toBe(true);
	transparent?.click();
	await expect.poll(() => toolbox.isWorking.value).toBe(false);
	show();
	await shown;
	// Time for the late picture to get through the search before the tool is checked to be open
	// still, with no job running.
	await new Promise((done) => setTimeout(done, 100));
	expect(toolbox.open.value).toBe(cut);
	expect(session.jobs.running.value).toEqual([]);
	root.unmount();
	await session.close();
});
