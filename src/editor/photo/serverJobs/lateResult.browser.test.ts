/*
 * Checks that a face blurred while the server was working stays blurred when the late result is
 * put in place. Each case makes a project from a checkered photo, notes the step the job starts
 * from, adds the blur and one further change, and then hands a checkered result to
 * `placePhotoResult`. The stored picture is read back and its contrast measured: sharp checks vary
 * strongly, blurred ones hardly. Some pairs of result and change don't go together, and there the
 * step count must stay as it was.
 */
import { beforeAll, expect, test } from "vitest";
import { readableCanvas } from "../../../../engine/media/readableCanvas.ts";
import {
	type PhotoEdit,
	sizeAfter,
	wholePhoto,
} from "../../../../engine/photo/photoEdit.ts";
import { adjustmentsOf } from "../../../../engine/render/adjustments.ts";
import type { Size } from "../../../../engine/render/placement.ts";
import type { RepaintedPart } from "../../../jobs/appJob.ts";
import {
	loadLocalFiles,
	openLocalFile,
	writeLocalFile,
} from "../../../platform/files/localFiles.ts";
import type { StepEdit } from "../../../project/history/notedSteps.ts";
import { createPhotoProject } from "../session/createPhotoProject.testing.ts";
import { partsOf } from "../session/editSteps.ts";
import { PhotoHistory } from "../session/photoHistory.ts";
import type { PlaceOnPhoto } from "../session/placesOnPhoto.ts";
import { placePhotoResult } from "./placePhotoResult.ts";
import { withRoom } from "./resultEdit.ts";

beforeAll(loadLocalFiles);

/**
 * Shares of the photo, not pixels: with a `width` of 2 and `left` at 0, an area reaches one more
 * photo's width to the right.
 */
const whole = { left: 0, top: 0, width: 1, height: 1 };
const photo = { width: 400, height: 200 };

/** Such as pixels show at once, wherever somebody is hidden. */
async function checks({ width, height }: Size, seeThrough = 0): Promise<Blob> {
	const { canvas, context } = readableCanvas({ width, height });
	context.fillStyle = "#fff";
	context.fillRect(seeThrough, 0, width, height);
	context.fillStyle = "#000";
	// Each column starts its squares at 0 or 4 in turn, so black and white alternate both ways
	// every 4 pixels.
	for (let x = seeThrough; x < width; x += 4)
		for (let y = x % 8; y < height; y += 8) context.fillRect(x, y, 4, 4);
	return canvas.convertToBlob();
}

/** Somebody is hidden, and blank words stand right there. */
const hidden: PhotoEdit = {
	looks: [],
	retouch: [
		{
			kind: "faceBlur",
			value: 100,
			faces: [{ x: 0.3, y: 0.2, width: 0.2, height: 0.4 }],
		},
	],
	texts: {
		...{ width: 100, height: 100 },
		items: [
			{
				...{ x: 40, y: 40, width: 20, height: 40, rotation: 0 },
				...{ text: " ", fontPath: "", fallbackFonts: [] },
				look: { color: "#ffffff" },
			},
		],
	},
};

const values = adjustmentsOf({ brightness: -10 }, 1) as never;
/**
 * From -0.5 to 1.5: on a photo 400 wide, 200 pixels of new room on either side.
 */
const beyond = { ...whole, left: -0.5, width: 2 };

/** What else was done to the photo while the server worked. */
const since: Record<string, PhotoEdit[]> = {
	nothing: [],
	"a crop": [{ looks: [], shape: { ...wholePhoto, cropLeft: 0.2 } }],
	"a turn": [
		{ looks: [], shape: { ...wholePhoto, quarterTurns: 1, mirrored: true } },
	],
	"a look": [{ looks: [{ kind: "adjust", values }] }],
	"more room": [withRoom(photo, beyond)],
};

/** What the server makes, and after what it has no place in the photo any more. */
const results: Record<
	string,
	{ part?: RepaintedPart; size: Size; apart?: string[] }
> = {
	"the whole photo": { size: { width: 800, height: 400 } },
	"a part": {
		part: { ...whole, width: 0.6 },
		size: { width: 240, height: 200 },
	},
	"what lies beyond": {
		part: { ...whole, width: 2 },
		size: { width: 800, height: 200 },
		apart: ["a crop", "a turn", "a look", "more room"],
	},
};

// Three results with five changes each make 15 cases.
test.each(
	Object.keys(results).flatMap((result) =>
		Object.keys(since).map((change) => [result, change] as const),
	),
)(
	"who is hidden while the server makes %s anew stays hidden, also after %s",
	async (result, change) => {
		const folder = await createPhotoProject(
			new File([await checks(photo)], "photo.png"),
		);
		const history = await PhotoHistory.read(folder);
		let size: Size = photo;
		// Stands in for the session's own way of adding a step, and keeps `size` in line with it.
		// An edit with `after` builds on an earlier step instead of the current one; here that is
		// the untouched photo, so its size is worked out from 400 × 200 again.
		const add = (edit: StepEdit, made?: number, onto?: number) => {
			size = partsOf(edit).reduce(
				sizeAfter,
				edit.after === undefined ? size : photo,
			);
			history.add("filters", edit, made, onto);
		};
		// Taken before the blur is added, so the job counts as asked for on the photo where the
		// face was still visible.
		const from = { made: history.step.made, ...photo };
		for (const edit of [hidden, ...(since[change] ?? [])]) add(edit);
		// Counted after the blur and the change, so that only a step from the result can move it.
		const steps = history.current;

		// The names come from the keys of `results`, so the fallback only satisfies the type
		// checker.
		const { part, size: made, apart } = results[result] ?? { size };
		const outputPath = "tests/checks.png";
		// Its own part of a larger photo is see-through.
		const own = part && part.width > 1 ? photo.width : 0;
		await writeLocalFile(outputPath, await checks(made, own));
		await placePhotoResult(
			{
				projectFolder: folder,
				history,
				// A function, because each added step may change the size.
				size: () => size,
				addStep: (_, edit, made, onto) => add(edit, made, onto),
			},
			{
				...{ jobId: `${result} ${change}`, featureName: "editPaint" },
				...{ route: "/image/editPaint", options: {}, files: {}, outputPath },
				owner: { kind: "photo", projectFolder: folder, part, from },
				...{ startedAt: 0, state: "stored" },
			},
		);
		// One more step when the result found a place, none when `apart` lists the change.
		expect(history.current).toBe(steps + (apart?.includes(change) ? 0 : 1));

		await history.whenStored();
		const file = await openLocalFile(history.pathOf(history.current));
		const picture = await createImageBitmap(file);
		const { context } = readableCanvas(picture);
		context.drawImage(picture, 0, 0);
		// Takes a point in shares of the picture and compares the lightest and darkest red in the
		// 16 × 16 pixels around it. Several checks fit in there, so a sharp pattern comes close to
		// 255; the picture is grey, so one channel is enough.
		const contrastAt = (x: number, y: number) => {
			const [left, top] = [x * picture.width, y * picture.height];
			const { data } = context.getImageData(left - 8, top - 8, 16, 16);
			const reds = data.filter((_, at) => at % 4 === 0);
			return Math.max(...reds) - Math.min(...reds);
		};
		// The blank words move along with crops and turns, so their place tells where the blurred
		// face lies now.
		expect(history.wordPlaces).toHaveLength(1);
		const [{ left, right, top, bottom }] = history.wordPlaces as [PlaceOnPhoto];
		expect(contrastAt((left + right) / 2, (top + bottom) / 2)).toBeLessThan(40);
		// Below the words the checks must still be sharp; otherwise a picture that is blurred or
		// blank all over would pass, too.
		expect(contrastAt((left + right) / 2, bottom + 0.2)).toBeGreaterThan(150);
		await history.close();
	},
);
