import { expect, test } from "vitest";
import portrait from "../../../../engine/models/fixtures/astronaut.jpg?url";
import { modelEngine } from "../../../native/modelEngine.ts";
import {
	loadLocalFiles,
	writeLocalFile,
} from "../../../platform/files/localFiles.ts";
import { createPhotoProject } from "../session/createPhotoProject.testing.ts";
import { PhotoSession } from "../session/photoSession.ts";
import { cropRotate } from "../tools/cropRotate.tsx";
import { facesOf } from "./facesOf.ts";

test("looks for faces once for each step, also when the photo is opened again", async () => {
	await loadLocalFiles();
	const photo = await (await fetch(portrait)).blob();
	const folder = await createPhotoProject(new File([photo], "portrait.jpg"));
	let session = await PhotoSession.open(folder);
	/** How many faces there are, and whether somebody had to look. */
	const look = async () => {
		modelEngine.end();
		const faces = await facesOf(session);
		return [faces.length, modelEngine.isRunning];
	};
	expect(await look()).toEqual([1, true]);

	session.toolbox.toggle(cropRotate);
	session.tryEdit({
		looks: [],
		shape: {
			cropLeft: 0,
			cropTop: 0.6,
			cropRight: 1,
			cropBottom: 1,
			quarterTurns: 0,
			mirrored: false,
		},
	});
	session.toolbox.keep();
	await expect.poll(() => session.canUndo.value).toBe(true);
	expect(await look()).toEqual([0, true]);
	await session.close();

	session = await PhotoSession.open(folder);
	expect(await look()).toEqual([0, false]);
	await session.undo();
	expect(await look()).toEqual([1, false]);
	await session.close();

	// A damaged file hides nobody from the tools.
	await writeLocalFile(
		`${folder}meta/0/faces.json`,
		'[{"box":{},"points":[]}]',
	);
	session = await PhotoSession.open(folder);
	expect(await look()).toEqual([1, true]);
	await session.close();
});
