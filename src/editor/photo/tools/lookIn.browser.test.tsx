/*
 * Opens every photo tool in turn, gives it time to do its first work, leaves it again and checks
 * that neither the history nor the picture has changed. All tools share one session and one React
 * root, so a change that one leaves behind can also upset those after it.
 */
import "../../../../test/twoCores.ts";
import { createRoot, type Root } from "react-dom/client";
import { afterAll, beforeAll, expect, test } from "vitest";
import portrait from "../../../../engine/models/fixtures/astronaut.jpg?url";
import { loadLocalFiles } from "../../../platform/files/localFiles.ts";
import { PhotoPicture } from "../picture/PhotoPicture.tsx";
import { createPhotoProject } from "../session/createPhotoProject.testing.ts";
import { PhotoSession } from "../session/photoSession.ts";
import { PhotoSessionContext } from "../usePhotoSession.ts";
import { photoToolGroups } from "./photoTools.ts";

let session: PhotoSession;
let root: Root;

/** Someone with words beside her, so that each tool finds what it looks for. */
beforeAll(async () => {
	await loadLocalFiles();
	const face = await createImageBitmap(await (await fetch(portrait)).blob());
	// The 100 rows below the portrait make room for the words, whose baseline lies 65 pixels down
	// in them.
	const canvas = new OffscreenCanvas(face.width, face.height + 100);
	const context = canvas.getContext("2d") as OffscreenCanvasRenderingContext2D;
	context.fillStyle = "#eee";
	context.fillRect(0, 0, canvas.width, canvas.height);
	context.drawImage(face, 0, 0);
	context.fillStyle = "#111";
	context.font = "48px sans-serif";
	context.fillText("HOUSTON 1992", 40, face.height + 65);
	const photo = new File([await canvas.convertToBlob()], "photo.png");
	session = await PhotoSession.open(await createPhotoProject(photo));
	document.body.innerHTML = `<div style="position:absolute;inset:0"></div>`;
	root = createRoot(document.body.firstElementChild as Element);
});

afterAll(async () => {
	// The components go first, so that none of them is still mounted on a closed session.
	root.unmount();
	await session.close();
});

const pause = (ms: number) => new Promise((done) => setTimeout(done, ms));

/** The photo as it stands on the screen, coarsely. */
function shown(): Uint8ClampedArray {
	// Scaling down to 32 by 32 leaves 4096 numbers to compare, four for each pixel.
	const context = new OffscreenCanvas(32, 32).getContext("2d");
	if (!context) throw new Error("No canvas to draw on");
	const canvas = session.preview.canvas.value as HTMLCanvasElement;
	context.drawImage(canvas, 0, 0, 32, 32);
	return context.getImageData(0, 0, 32, 32).data;
}

const tools = photoToolGroups().flatMap(({ tools }) => tools);

test.each(tools.map((tool) => [tool.name, tool] as const))(
	"whoever only looks into %s has changed nothing",
	async (_, tool) => {
		const { toolbox } = session;
		const show = (isOpen: boolean) =>
			root.render(
				<PhotoSessionContext value={session}>
					<PhotoPicture />
					{isOpen && <tool.Panel />}
				</PhotoSessionContext>,
			);
		show(false);
		await pause(300);
		// A busy machine has not drawn the photo yet.
		await expect.poll(() => shown().some((value) => value > 0)).toBe(true);
		// Taken only once something is drawn: an empty canvas is all zeros and would be no measure
		// for the comparison at the end.
		const before = shown();
		toolbox.toggle(tool);
		show(true);
		await pause(500);
		// What it has found is then tried out, which takes another moment.
		await expect.poll(() => toolbox.isWorking.value).toBe(false);
		await pause(1500);
		// A tool that offers no steps of its own counts as having nothing to undo.
		expect(toolbox.steps.value?.canUndo.value ?? false).toBe(false);
		toolbox.leave();
		show(false);
		await pause(500);
		// This is the history of the session, not the tool's own from above, so it is read after
		// leaving, when anything the tool handed over would show.
		expect(session.canUndo.value).toBe(false);
		await expect.poll(shown).toEqual(before);
	},
);
