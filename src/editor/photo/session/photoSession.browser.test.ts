/*
 * Runs whole photo sessions in a browser, on real project folders, and judges them by the pixels
 * that come out and by which steps can be undone or redone. Before each test a new folder is made
 * from the same small picture and a session is opened on it. The tests then act as a user would:
 * they open a tool, try an edit, keep or drop it, and look at the exported or shown photo. Many
 * close the session and open the folder again, since what was noted on disk has to lead to the
 * same state. Folder and session are shared variables, so a test that opens another one has to
 * assign it there.
 */
import { afterEach, beforeAll, beforeEach, expect, test, vi } from "vitest";
import {
	type PhotoEdit,
	type PhotoShape,
	wholePhoto,
} from "../../../../engine/photo/photoEdit.ts";
import { adjustmentsOf } from "../../../../engine/render/adjustments.ts";
import type { Pass } from "../../../../engine/render/framePlan.ts";
import { preparePhotoEngine } from "../../../native/photoEngine.ts";
import {
	loadLocalFiles,
	localBase,
	openLocalFile,
	writeLocalFile,
} from "../../../platform/files/localFiles.ts";
import { noteSteps } from "../../../project/history/notedSteps.ts";
import { cropRotate } from "../tools/cropRotate.tsx";
import { filters } from "../tools/filters.tsx";
import { photoText } from "../tools/text/photoText.tsx";
import { createPhotoProject } from "./createPhotoProject.testing.ts";
import { readSteps } from "./editSteps.ts";
import { PhotoSession } from "./photoSession.ts";

/** Red, green, blue and white, a quarter each. */
let picked: File;
let folder: string;
let session: PhotoSession;

beforeAll(async () => {
	await loadLocalFiles();
	const canvas = new OffscreenCanvas(400, 200);
	const context = canvas.getContext("2d") as OffscreenCanvasRenderingContext2D;
	// The index gives the place: an odd one lies in the right column, one from 2 on in the lower
	// row. So red is at the upper left, green at the upper right, blue at the lower left and white
	// at the lower right.
	for (const [at, color] of ["#f00", "#0f0", "#00f", "#fff"].entries()) {
		context.fillStyle = color;
		context.fillRect((at % 2) * 200, at < 2 ? 0 : 100, 200, 100);
	}
	// The name has accents, a space and an ending in capitals, so the tests that use this photo
	// also go through with such a name.
	picked = new File([await canvas.convertToBlob()], "Été 1.PNG");
});

beforeEach(async () => {
	folder = await createPhotoProject(picked);
	session = await PhotoSession.open(folder);
});

// Closes whatever the variable holds by then, which is why tests that close a session themselves
// put a newly opened one in its place.
afterEach(() => session.close());

/**
 * Takes a full channel from 255 down to 178 and leaves an empty one at 0. In the codes of
 * exported() a darkened red is therefore 100 instead of 200.
 */
const darker: Pass = {
	kind: "adjust",
	values: adjustmentsOf({ brightness: -50 }, 1) as never,
};
/**
 * Of 400×200 this leaves the right 200×200, green above white. As that is a square, the turn
 * doesn't change the size, and just the colours tell whether it took place.
 */
const rightHalfTurned: PhotoShape = {
	cropLeft: 0.5,
	cropTop: 0,
	cropRight: 1,
	cropBottom: 1,
	quarterTurns: 1,
	mirrored: false,
};

/** The corners of the photo as others would get it, top ones first. */
async function exported(): Promise<string> {
	const path = await session.exportPhoto();
	const image = await createImageBitmap(await openLocalFile(path));
	const { width, height } = image;
	const canvas = new OffscreenCanvas(width, height);
	const context = canvas.getContext("2d") as OffscreenCanvasRenderingContext2D;
	context.drawImage(image, 0, 0);
	// Taken ten pixels inside the edges, in the order upper left, upper right, lower left, lower
	// right.
	const corners = [
		[10, 10],
		[width - 10, 10],
		[10, height - 10],
		[width - 10, height - 10],
	].map(([x = 0, y = 0]) => {
		// Each channel becomes one digit: 2 above 230, 1 from 61 to 230, 0 up to 60. The wide
		// ranges let small deviations from encoding pass, while 255 and its darkened 178 stay
		// apart. The untouched photo reads 200 020 002 222.
		const [r = 0, g = 0, b = 0] = context.getImageData(x, y, 1, 1).data;
		return [r, g, b]
			.map((part) => (part > 230 ? 2 : part > 60 ? 1 : 0))
			.join("");
	});
	return `${width}×${height} ${corners.join(" ")}`;
}

/**
 * Undo first, then redo: [true, false] means that the last step is shown, [false, true] that the
 * original is shown and something can be done again.
 */
const steps = () => [session.canUndo.value, session.canRedo.value];

test("who waits for what was tried last sees it, also when the engine is still drawing", async () => {
	session.toolbox.toggle(cropRotate);
	session.tryLooks([darker]);
	// Follows the look without a pause. The size of 200×200 can come from this crop alone, so
	// finding it proves that the wait covered the later attempt and didn't end with the first.
	session.tryEdit({ looks: [], shape: rightHalfTurned });
	await session.whenShown();
	expect(session.size.value).toEqual({ width: 200, height: 200 });
	session.toolbox.drop();
});

test("a photo is looked at, cropped, turned, taken back and found again as it was left", async () => {
	expect(session.size.value).toEqual({ width: 400, height: 200 });
	session.toolbox.toggle(filters);
	session.tryLooks([darker]);
	session.toolbox.drop();
	expect(steps()).toEqual([false, false]);
	expect(await exported()).toBe("400×200 200 020 002 222");

	session.toolbox.toggle(cropRotate);
	session.tryEdit({ looks: [], shape: rightHalfTurned });
	session.toolbox.keep();
	session.toolbox.toggle(filters);
	session.tryLooks([darker]);
	session.toolbox.keep();
	await expect.poll(steps).toEqual([true, false]);
	// Green lay over white; turned clockwise, it lies to its right.
	expect(await exported()).toBe("200×200 111 010 111 010");

	// Takes back the look but not the crop: the corners are bright again while the size stays
	// 200×200.
	await session.undo();
	expect(await exported()).toBe("200×200 222 020 222 020");
	await session.close();
	session = await PhotoSession.open(folder);
	// The original counts as step 0, so there are three steps and number 1 is shown: 1 > 0 allows
	// undo, and 1 < 2 allows redo. Both have to be read from the folder here.
	expect(steps()).toEqual([true, true]);
	expect(session.size.value).toEqual({ width: 200, height: 200 });
	await session.redo();
	expect(await exported()).toBe("200×200 111 010 111 010");

	// A new step takes the place of those that were taken back, for good.
	await session.undo();
	// Now step 0 is shown. The next step gets number 1, and PhotoHistory drops the old 1 and 2 for
	// it; redo is then impossible, and the full 400×200 shows that the crop is gone too.
	await session.undo();
	session.toolbox.toggle(filters);
	session.tryLooks([darker]);
	session.toolbox.keep();
	await session.close();
	session = await PhotoSession.open(folder);
	expect(steps()).toEqual([true, false]);
	expect(await exported()).toBe("400×200 100 010 001 111");
});

test("a part of a photo is painted anew, on the screen's size and on its own", async () => {
	const red = new OffscreenCanvas(8, 8);
	const context = red.getContext("2d") as OffscreenCanvasRenderingContext2D;
	context.fillStyle = "#f00";
	context.fillRect(0, 0, 8, 8);
	await writeLocalFile(`${folder}red.png`, await red.convertToBlob());
	const area = { left: 0.5, top: 0.5, width: 0.5, height: 0.5 };
	session.toolbox.toggle(cropRotate);
	// Edits name their pictures with localBase in front, whereas writeLocalFile takes the path
	// without it.
	const path = `${localBase}${folder}red.png`;
	session.tryEdit({ looks: [], retouch: [{ kind: "patch", path, ...area }] });
	await session.toolbox.keep();
	// The area is given in fractions of the photo, so it covers the lower right quarter: just the
	// last corner turns from white, 222, to red, 200.
	expect(await exported()).toBe("400×200 200 020 002 200");
	await session.undo();
	expect(await exported()).toBe("400×200 200 020 002 222");
});

test.each([
	["drops a look that was tried out", filters, false],
	["keeps what was written", photoText, true],
	["keeps how it was cropped", cropRotate, true],
])("going back from a tool %s", async (_does, tool, isKept) => {
	const { toolbox, canUndo } = session;
	toolbox.toggle(tool);
	// The same edit in all three cases, so that the tool alone decides whether leaving keeps it.
	session.tryEdit({ looks: [darker] });
	toolbox.leave();
	await expect.poll(() => canUndo.value).toBe(isKept);
	const corner = isKept ? "100" : "200";
	expect(await exported()).toMatch(new RegExp(`^400×200 ${corner}`));
	// A tool in which nothing was done leaves no step.
	toolbox.toggle(tool);
	// Had this second visit left a step, the one undo below would not lead back to the original
	// and canUndo would still be true.
	toolbox.leave();
	if (isKept) await session.undo();
	expect(canUndo.value).toBe(false);
});

test("a text that is being written is there again should the phone end the hidden app", async () => {
	const { toolbox, history } = session;
	toolbox.toggle(filters);
	session.tryLooks([darker]);
	toolbox.keep();
	await expect.poll(steps).toEqual([true, false]);
	await session.undo();
	// Read from the folder, not from the session, as this is what a newly started app would find:
	// the number of the last step, and the tool of the one that is shown.
	const stored = async () => {
		const { steps, current } = await readSteps(folder);
		return [steps.length - 1, steps[current]?.appState];
	};
	// The browser can't be hidden from within a test, so the property is replaced and the event is
	// sent by hand.
	const hide = (isHidden: boolean) => {
		vi.spyOn(document, "hidden", "get").mockReturnValue(isHidden);
		document.dispatchEvent(new Event("visibilitychange"));
	};
	// A text is noted ahead as step 1 and takes the place of the undone filter there. A look that
	// is tried isn't: the original, which has no tool, stays the one that is shown.
	for (const [tool, found] of [
		[photoText, [1, "addText"]],
		[filters, [1, undefined]],
	] as const) {
		toolbox.toggle(tool);
		session.tryLooks([darker]);
		hide(true);
		await expect.poll(stored).toEqual(found);
		hide(false);
		toolbox.drop();
		// What was taken back can still be done again.
		await expect.poll(stored).toEqual([1, undefined]);
		expect(steps()).toEqual([false, true]);
	}
	await history.whenStored();
	await session.redo();
	expect(await exported()).toMatch(/^400×200 100/);
});

/** A part of the photo is painted over with a picture of the project. */
const paintedWith = (path: string): PhotoEdit => {
	const area = { left: 0, top: 0, width: 1, height: 1 };
	const patch = { kind: "patch", path: localBase + path, ...area } as const;
	return { looks: [], retouch: [patch] };
};

test("what is kept survives when the engine ends before it has drawn anything", async () => {
	session.toolbox.toggle(filters);
	session.tryLooks([darker]);
	session.toolbox.keep();
	// As when the phone ends the app.
	session.history.leavePictures();
	session.preview.end();
	// Reading the folder directly shows that the note doesn't wait for the picture:
	// PhotoHistory.add notes the step before it asks for the pictures to be stored.
	const { steps } = await readSteps(folder);
	expect(steps.map(({ appState }) => appState)).toEqual([undefined, "filters"]);
});

test("a step whose files are gone doesn't lock its photo", async () => {
	session.toolbox.toggle(filters);
	session.tryLooks([darker]);
	session.toolbox.keep();
	await session.close();
	const gone = { number: 2, made: 2, edit: paintedWith(`${folder}gone.png`) };
	// Noted while no session is open, so that none has an older state in memory. After opening,
	// step 1 is shown and there is nothing to redo: step 2 is given up for good.
	await noteSteps(folder, { shown: 2, steps: [gone] });
	session = await PhotoSession.open(folder);
	expect(steps()).toEqual([true, false]);
	expect(await exported()).toBe("400×200 100 010 001 111");
});

test("a step that can't be worked out for a moment is there as soon as it can be", async () => {
	await session.close();
	const path = `${folder}work/late.png`;
	// The file exists but can't be read as a picture. Unlike a missing one, this must not cost the
	// step: the original is shown and redo stays possible. The notes still name step 1 as the one
	// shown, so it comes back by itself once the file is a real picture.
	await writeLocalFile(path, "no picture yet");
	const late = { number: 1, made: 1, edit: paintedWith(path) };
	await noteSteps(folder, { shown: 1, steps: [late] });
	session = await PhotoSession.open(folder);
	expect(steps()).toEqual([false, true]);
	expect(await exported()).toBe("400×200 200 020 002 222");
	await session.close();

	const red = new OffscreenCanvas(8, 8);
	const context = red.getContext("2d") as OffscreenCanvasRenderingContext2D;
	context.fillStyle = "#f00";
	context.fillRect(0, 0, 8, 8);
	await writeLocalFile(path, await red.convertToBlob());
	session = await PhotoSession.open(folder);
	expect(steps()).toEqual([true, false]);
	expect(await exported()).toBe("400×200 200 200 200 200");
});

test("a step that can't be drawn at first is there when its photo opens", async () => {
	session.toolbox.toggle(filters);
	session.tryLooks([darker]);
	// As when the phone ends the app.
	session.history.leavePictures();
	session.toolbox.keep();
	await session.close();
	const preview = preparePhotoEngine();
	// Fetched before the getter is replaced, so that the proxy can pass on to the real calls. The
	// first two uses of apply fail, and opening has to get over both.
	const { calls } = preview;
	let failures = 0;
	const fail = async () => {
		failures++;
		throw new Error("The graphics side starts again");
	};
	vi.spyOn(preview, "calls", "get").mockReturnValue(
		new Proxy(calls, {
			get: (_, name: keyof typeof calls) =>
				name === "apply" && failures < 2 ? fail : calls[name],
		}),
	);
	session = await PhotoSession.open(folder);
	expect(failures).toBe(2);
	expect(steps()).toEqual([true, false]);
	expect(await shownColor()).toBe("178 0 0");
});

test("a photo that a phone has expanded shows that also when the step is drawn only now", async () => {
	await session.close();
	const beyond = new OffscreenCanvas(6, 2);
	const context = beyond.getContext("2d") as OffscreenCanvasRenderingContext2D;
	context.fillStyle = "#f0f";
	context.fillRect(0, 0, 6, 2);
	const path = `${folder}work/beyond.png`;
	await writeLocalFile(path, await beyond.convertToBlob());
	const whole = { left: 0, top: 0, width: 1, height: 1 };
	// The magenta picture fills a canvas of 600×200: the ratio is 3, and the area is 1.5 times
	// that of the 400×200 photo. The photo's left half, red above blue, takes the first third, 200
	// pixels.
	const collage = {
		photos: [
			{ cell: whole, path: localBase + path },
			// Its right half is hidden.
			{ cell: { ...whole, width: 1 / 3 }, part: { ...whole, width: 0.5 } },
		],
		...{ ratio: 3, scale: Math.sqrt(1.5) },
		...{ margin: 0, border: 0, color: "transparent" },
	};
	const expanded = { number: 1, made: 1, edit: { looks: [], collage } };
	await noteSteps(folder, { shown: 1, steps: [expanded] });
	session = await PhotoSession.open(folder);
	// Cuts off 0.3 × 600 = 180 pixels, which leaves 420. The first 20 of them still belong to the
	// photo, so the left corners, read at 10, are red and blue, and the right ones magenta.
	const shape = { ...wholePhoto, cropLeft: 0.3 };
	await session.addStep("cropRotate", { looks: [], shape });
	expect(await exported()).toBe("420×200 200 202 002 202");
});

test("a photo that was zoomed before or in a tool is seen as a whole after it", () => {
	const { toolbox, view } = session;
	const near = { x: 40, y: 0, scale: 3 };
	for (const end of [() => toolbox.keep(), () => toolbox.drop()]) {
		view.value = near;
		toolbox.toggle(filters);
		// The very same object: opening a tool leaves the view alone, and it is the end of the
		// tool, kept or dropped, that resets it.
		expect(view.value).toBe(near);
		end();
		expect(view.value.scale).toBe(1);
	}
});

test("what a tool still works out can't be kept before it is there", async () => {
	const { toolbox } = session;
	toolbox.toggle(filters);
	const work = session.work("Looking", () => session.picture());
	expect(toolbox.isWorking.value).toBe(true);
	await work;
	expect(toolbox.isWorking.value).toBe(false);

	// This promise never settles, so dropping the tool has to end the waiting state by itself.
	void session.work("Looking", () => new Promise(() => {}));
	toolbox.drop();
	expect(toolbox.isWorking.value).toBe(false);
});

test("what a tool has waited for does not reach the next one", async () => {
	const { toolbox } = session;
	let arrive = (_: string) => {};
	const promise = new Promise<string>((done) => {
		arrive = done;
	});
	toolbox.toggle(filters);
	// Both waits share one promise, but this one belongs to the filters, which are closed before
	// it resolves. It therefore gives undefined, while the wait begun in the open tool gets the
	// value.
	const waited = toolbox.whileOpen(promise);
	toolbox.toggle(cropRotate);
	const next = toolbox.whileOpen(promise);
	arrive("picked");
	expect([await waited, await next]).toEqual([undefined, "picked"]);
	toolbox.drop();
});

/** The colour in the upper left of the photo as it is shown. */
async function shownColor(): Promise<string> {
	const canvas = new OffscreenCanvas(1, 1);
	const context = canvas.getContext("2d") as OffscreenCanvasRenderingContext2D;
	// The offset puts the pixel at (10, 10) of the picture on the single pixel of the canvas.
	context.drawImage(await session.picture(), -10, -10);
	return context.getImageData(0, 0, 1, 1).data.slice(0, 3).join(" ");
}

test("fingers that are faster than the drawing see every step in its place", async () => {
	const large = new OffscreenCanvas(3000, 3000);
	const context = large.getContext("2d") as OffscreenCanvasRenderingContext2D;
	context.fillStyle = "#00f";
	context.fillRect(0, 0, 3000, 3000);
	await writeLocalFile(`${folder}blue.png`, await large.convertToBlob());
	const path = `${localBase}${folder}blue.png`;
	const area = { left: 0, top: 0, width: 1, height: 1 };
	// Nothing is awaited in here, so the following steps are made while the large patch may still
	// be loading.
	const paintBlue = () => {
		session.toolbox.toggle(cropRotate);
		session.tryEdit({ looks: [], retouch: [{ kind: "patch", path, ...area }] });
		session.toolbox.keep();
	};
	paintBlue();
	session.toolbox.toggle(filters);
	session.tryLooks([darker]);
	session.toolbox.keep();
	expect(await shownColor()).toBe("0 0 178");

	await session.undo();
	await session.undo();
	paintBlue();
	await session.undo();
	// The blue would be there by now.
	await new Promise((done) => setTimeout(done, 500));
	expect(await shownColor()).toBe("255 0 0");
});

test("a large photo opens again at once, with the step that was still being stored", async () => {
	await session.close();
	const canvas = new OffscreenCanvas(5200, 4000);
	const context = canvas.getContext("2d") as OffscreenCanvasRenderingContext2D;
	context.fillStyle = "#f00";
	context.fillRect(0, 0, 5200, 4000);
	const large = await canvas.convertToBlob({ type: "image/jpeg" });
	folder = await createPhotoProject(new File([large], "large.jpg"));
	session = await PhotoSession.open(folder);
	for (let step = 0; step < 2; step++) {
		session.toolbox.toggle(filters);
		session.tryLooks([darker]);
		session.toolbox.keep();
	}
	const shown = await shownColor();
	const closed = session.close();
	// Opened without waiting for the first session to finish closing. Step 2 still has no stored
	// picture, so its colour has to be worked out from an earlier picture and the noted edits.
	session = await PhotoSession.open(folder);
	await closed;
	expect(steps()).toEqual([true, false]);
	expect(session.history.unstoredEdit(2)).toBeDefined();
	expect(await shownColor()).toBe(shown);
	// Nobody needs the large pictures any more.
	session.history.leavePictures();
});

test("a picture of a whole page is sharp from close by", async () => {
	await session.close();
	const canvas = new OffscreenCanvas(20, 20_000);
	const context = canvas.getContext("2d") as OffscreenCanvasRenderingContext2D;
	context.fillStyle = "#fff";
	for (let line = 0; line < 20_000; line += 40)
		context.fillRect(0, line, 20, 20);
	const page = new File([await canvas.convertToBlob()], "page.png");
	folder = await createPhotoProject(page);
	session = await PhotoSession.open(folder);
	session.view.value = { ...session.view.value, scale: 8 };
	await session.showAt(400, 40_000);
	// White stripes and gaps of 20 rows each alternate on the page. If it were shown from a much
	// reduced copy, they would blend into one grey and the difference between the brightest and
	// the darkest red would shrink. The canvas is fetched anew at each call, as a sharper one may
	// arrive later.
	const contrast = () => {
		const part = new OffscreenCanvas(1, 100).getContext("2d");
		const shown = session.preview.canvas.value as HTMLCanvasElement;
		part?.drawImage(shown, 0, -shown.height / 2);
		const { data = [] } = part?.getImageData(0, 0, 1, 100) ?? {};
		const reds = [...data].filter((_, at) => at % 4 === 0);
		return Math.max(...reds) - Math.min(...reds);
	};
	await expect.poll(contrast).toBeGreaterThan(150);
});

test("of a photo that was cropped, the screen and the models see all pixels that there are", async () => {
	await session.close();
	const canvas = new OffscreenCanvas(4000, 3000);
	canvas.getContext("2d")?.fillRect(0, 0, 4000, 3000);
	const large = await canvas.convertToBlob({ type: "image/jpeg" });
	folder = await createPhotoProject(new File([large], "large.jpg"));
	session = await PhotoSession.open(folder);
	await session.showAt(1000, 1000);
	// Leaves a fifth of each side: 800×600 of 4000×3000. Cut from a copy reduced to a width of
	// 1000, it would be just 200 wide.
	const crop = { ...wholePhoto, cropLeft: 0.8, cropTop: 0.8 };
	session.toolbox.toggle(cropRotate);
	session.tryEdit({ looks: [], shape: crop });
	session.toolbox.keep();
	await expect.poll(() => session.canUndo.value).toBe(true);
	const { width, height } = await session.picture();
	expect([width, height]).toEqual([800, 600]);
	await expect.poll(() => session.preview.canvas.value?.width).toBe(800);
});

test("steps can be taken back after the app was out of sight, which gives memory back", async () => {
	session.toolbox.toggle(cropRotate);
	session.tryEdit({ looks: [], shape: rightHalfTurned });
	session.toolbox.keep();
	session.toolbox.toggle(filters);
	session.tryLooks([darker]);
	session.toolbox.keep();
	await session.picture();
	for (const isHidden of [true, false]) {
		vi.spyOn(document, "hidden", "get").mockReturnValue(isHidden);
		document.dispatchEvent(new Event("visibilitychange"));
	}
	vi.restoreAllMocks();
	const colorOf = async () => {
		const picture = await session.picture();
		const context = new OffscreenCanvas(200, 200).getContext("2d");
		context?.drawImage(picture, 0, 0);
		return context?.getImageData(10, 10, 1, 1).data[0] ?? 0;
	};
	expect(await colorOf()).toBeLessThan(200);
	await session.undo();
	expect(await colorOf()).toBe(255);
	// Needed besides the colour: the original's upper left corner is red and reads 255 as well, so
	// the size tells the cropped step from the original.
	expect(session.size.value).toEqual({ width: 200, height: 200 });
	await session.undo();
	expect(session.size.value).toEqual({ width: 400, height: 200 });
	await session.redo();
	await session.redo();
	expect(await colorOf()).toBeLessThan(200);
});
