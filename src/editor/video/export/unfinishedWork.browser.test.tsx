import { createRoot } from "react-dom/client";
import { afterAll, beforeAll, expect, test } from "vitest";
import { LayerHost } from "../../../ui/overlay/LayerHost.tsx";
import { layers } from "../../../ui/overlay/layerStack.ts";
import { EditorJobs } from "../../jobs/editorJobs.ts";
import type { EditorSession } from "../session/editorSession.ts";
import { workIsDone } from "./UnfinishedWork.tsx";

const root = createRoot(
	document.body.appendChild(document.createElement("div")),
);
beforeAll(() => {
	layers.showFirst({ content: "Film" });
	root.render(<LayerHost />);
});
afterAll(() => root.unmount());

const dialog = () => document.querySelector("[role=dialog]");
const buttons = () =>
	[...(dialog()?.querySelectorAll("button") ?? [])].map(
		({ textContent }) => textContent,
	);

/** A film that is saved while its eraser still works. */
function savedWhileErasing() {
	const jobs = new EditorJobs();
	let end = { resolve: () => {}, reject: (_: Error) => {} };
	const erasing = new Promise<void>((resolve, reject) => {
		end = { resolve, reject };
	});
	const work = jobs.run({
		title: "Eraser",
		purpose: "eraser clip_0",
		work: () => erasing,
	});
	const session = { jobs, projectFolder: "projects/1/" } as EditorSession;
	return { jobs, end, work, isReady: workIsDone(session) };
}

test("a film waits for what its tools still work on, and can't be saved without it", async () => {
	const { end, isReady } = savedWhileErasing();
	await expect.poll(buttons).toContain("Back");
	expect(dialog()?.textContent).toContain("Your video isn't ready yet");
	expect(dialog()?.textContent).toContain("Eraser");
	expect(buttons()).not.toContain("Export without it");
	end.resolve();
	expect(await isReady).toBe(true);
	await expect.poll(dialog).toBeNull();
});

test("a film is not saved when the user goes back, or when the work has failed", async () => {
	const first = savedWhileErasing();
	await expect.poll(buttons).toContain("Back");
	[...document.querySelectorAll("button")]
		.find(({ textContent }) => textContent === "Back")
		?.click();
	expect(await first.isReady).toBe(false);
	expect(first.jobs.running.value).toHaveLength(1);
	await expect.poll(dialog).toBeNull();

	const { end, work, isReady } = savedWhileErasing();
	await expect.poll(dialog).not.toBeNull();
	end.reject(new Error("No room"));
	await expect(work).rejects.toThrow("No room");
	expect(await isReady).toBe(false);
});
