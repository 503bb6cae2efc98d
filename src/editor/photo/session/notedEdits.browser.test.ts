import { beforeAll, expect, test } from "vitest";
import portrait from "../../../../engine/models/fixtures/astronaut.jpg?url";
import {
	type PhotoEdit,
	wholePhoto,
} from "../../../../engine/photo/photoEdit.ts";
import type { Retouch } from "../../../../engine/photo/retouch/retouch.ts";
import { modelEngine } from "../../../native/modelEngine.ts";
import {
	loadLocalFiles,
	localBase,
	localFileExists,
	writeLocalFile,
} from "../../../platform/files/localFiles.ts";
import { noteSteps } from "../../../project/history/notedSteps.ts";
import { createPhotoProject } from "./createPhotoProject.testing.ts";
import { layerImagePath } from "./editSteps.ts";
import { PhotoHistory } from "./photoHistory.ts";
import { workFolder } from "./restPhoto.ts";

beforeAll(loadLocalFiles);

/**
 * Steps as people's phones have noted them, whose pictures a later version of the app has to
 * draw: leave these as they are, whatever edits become, and add new forms at the end.
 */
async function firstEdits(folder: string, photo: ImageBitmap) {
	const face = (await modelEngine.calls.findFaces(photo))[0];
	const mesh = face?.points ?? [];
	const picture = new OffscreenCanvas(64, 64);
	picture.getContext("2d")?.fillRect(16, 16, 32, 32);
	const path = `${localBase}${workFolder(folder)}1_mask.png`;
	await writeLocalFile(
		`${workFolder(folder)}1_mask.png`,
		await picture.convertToBlob(),
	);
	const hole = { path, left: 0.2, top: 0.2, width: 0.1, height: 0.1 };
	const retouches: Retouch[] = [
		{ kind: "patch", ...hole },
		{ kind: "repaint", ...hole, strength: 0.5, onlyColors: true },
		{
			kind: "move",
			mask: path,
			hole,
			middle: { x: 0.5, y: 0.5 },
			x: 0.1,
			y: 0,
			scale: 1.1,
			angle: 10,
		},
		{ kind: "bokeh", mask: path, shape: "circle", strength: 0.5 },
		{ kind: "eye", mesh, whiten: 80, size: 20, color: "#2196f3", opacity: 80 },
		{
			kind: "makeUp",
			mesh,
			looks: [{ look: { part: "lips", color: "#b3152a" }, value: 80 }],
		},
		{ kind: "sculpt", mesh, values: { faceHorSize: -50, eyesSize: 30 } },
		{ kind: "teethWhiten", mesh, value: 80 },
		{ kind: "lighting", mesh, x: 0.4, y: 0.1, size: 50, value: 80 },
		{
			kind: "faceBlur",
			faces: [{ x: 0.4, y: 0.2, width: 0.2, height: 0.2 }],
			value: 50,
		},
		{ kind: "beautify", mesh, value: 80 },
		{ kind: "faceExposure", faces: [mesh], value: 50 },
		{
			kind: "relight",
			mask: path,
			faces: [mesh],
			plan: {
				own: { color: "#ffffff", light: 0.5 },
				behind: { color: "#8899ff", light: 0.4 },
				lamps: [{ from: [1, 0, 1], color: "#ffcc88", light: 0.6 }],
				haze: { at: [0.5, 0.5], color: "#ffffff", light: 0.1 },
			},
			value: 80,
		},
		{
			kind: "glasses",
			mesh,
			style: {
				lens: { outline: "wayfarer", width: 0.34, height: 0.262 },
				bridge: 0.1,
				rim: { color: "#101010", thickness: 0.02 },
				glass: ["#303030", "#606060"],
			},
		},
		{ kind: "expression", mesh, expression: "surprised", value: 80 },
		{
			kind: "geometry",
			stretches: [
				{ kind: "push", x: 0.2, y: 0.2, toX: 0.3, toY: 0.2, radius: 0.1 },
				{
					kind: "grow",
					...{ x: 0.5, y: 0.5, across: 0.1, down: 0.2, angle: 0 },
					...{ wider: 0.1, higher: 0.1 },
				},
			],
		},
		{ kind: "sky", mask: path, path, light: 0.5 },
		{ kind: "cut", mask: path, behind: { color: "#ffffff" } },
	];
	const cell = { left: 0, top: 0, width: 0.5, height: 1 };
	const words = {
		text: "Hello",
		fontPath: "",
		fallbackFonts: [],
		look: { color: "#ffffff", outline: { color: "#000000", width: 0.1 } },
		...{ x: 32, y: 32, width: 40, height: 20, rotation: 0.1 },
	};
	const edits: PhotoEdit[] = [
		...retouches.map((change) => ({ looks: [], retouch: [change] })),
		{
			looks: [
				{
					kind: "adjust",
					values: {
						colors: {
							matrix: [1.4, 0, 0, 0, 1.4, 0, 0, 0, 1.4],
							offset: [0.2, 0.2, 0.2],
						},
						blur: 0,
						sharpness: 0,
					},
				},
				{
					kind: "lut",
					size: 2,
					data: new Float32Array(24).fill(0.5),
					intensity: 0.5,
				},
			],
		},
		{
			looks: [],
			collage: {
				photos: [{ cell }, { cell: { ...cell, left: 0.5 }, path, alongX: 0.5 }],
				...{ ratio: 1, margin: 0.02, border: 0.02, color: "#ffffff" },
			},
		},
		{
			looks: [],
			shape: { ...wholePhoto, cropTop: 0.5, quarterTurns: 1, mirrored: true },
			texts: { width: 64, height: 64, items: [words] },
		},
	];
	return edits;
}

test("steps that an earlier version has noted get their pictures", async () => {
	const photo = await createImageBitmap(await (await fetch(portrait)).blob());
	const small = new OffscreenCanvas(96, 96);
	small.getContext("2d")?.drawImage(photo, 0, 0, 96, 96);
	const file = new File([await small.convertToBlob()], "photo.png");
	const folder = await createPhotoProject(file);
	const edits = await firstEdits(folder, photo);
	const steps = edits.map((edit, at) => ({
		number: at + 1,
		made: at + 1,
		tool: "filters",
		edit,
	}));
	await noteSteps(folder, { shown: steps.length, steps });

	const history = await PhotoHistory.read(folder);
	expect(history.current).toBe(edits.length);
	history.storePictures();
	await history.whenStored();
	expect(history.saveError.value).toBeUndefined();
	const missing = steps.filter(
		({ number }) =>
			history.unstoredEdit(number) ||
			!localFileExists(layerImagePath(folder, number)),
	);
	expect(missing).toEqual([]);
	await history.close();
});
