import { expect, test } from "vitest";
import { openMedia } from "../../../../engine/media/openMedia.ts";
import { pictureBitmap } from "../../../../engine/media/pictureBitmap.ts";
import { readableCanvas } from "../../../../engine/media/readableCanvas.ts";
import { detectFaces } from "../../../../engine/models/answers/detectFaces.ts";
import { meshOf } from "../../../../engine/models/answers/faceMesh.ts";
import {
	type ActedFace,
	actors,
	filmSize,
	isHidden,
	makeFaceFilm,
} from "../../../../engine/models/fixtures/faceFilm.ts";
import { Models } from "../../../../engine/models/models.ts";
import { drawArea } from "../../../../engine/models/pictures/modelPicture.ts";
import { openStorageFile } from "../../../backend/storage/storageFiles.ts";
import { CompositorController } from "../../../native/compositorController.ts";
import {
	engineFiles,
	loadLocalFiles,
	openLocalFile,
} from "../../../platform/files/localFiles.ts";
import { setProcessingPixelBudget } from "../../../project/clips/videoInfo.ts";
import { createVideoProject } from "../session/createVideoProject.ts";
import { EditorSession } from "../session/editorSession.ts";

/** The pictures of a film, one after the other. */
async function picturesOf(file: File) {
	const reader = (await openMedia(file)).pictures();
	return async (timeSec: number) => {
		const picture = await reader?.frameAt(timeSec);
		if (!picture) throw new Error("There is no picture.");
		const bitmap = pictureBitmap(picture, 1e7);
		picture.close();
		return bitmap;
	};
}

/** Where the middle of somebody's face is, as an area of the film. */
const areaOf = ({ x, y, size }: ActedFace, times: number) => ({
	centre: { x, y },
	width: size * times,
	height: size * times,
});

test("nobody can recognise a chosen face in any picture of a saved film", async () => {
	await loadLocalFiles();
	setProcessingPixelBudget(2560 * 1440);
	const engine = new CompositorController(engineFiles);
	await engine.initialize();
	const film = await makeFaceFilm();
	const folder = await createVideoProject(film, engine);
	const session = await EditorSession.open(folder, engine);

	const face = actors.walker(0.5) as ActedFace;
	const box = {
		cx: face.x / filmSize.width,
		cy: face.y / filmSize.height,
		w: face.size / filmSize.width,
		h: face.size / filmSize.height,
	};
	await session.applyFaceBlur("clip_0", {
		blurRadius: 50,
		targetFaces: [{ ...box, time: 0.5 }],
	});
	// The second half plays twice as fast.
	await session.playback.seek(4);
	const second = (await session.splitAtPlayhead()) as string;
	await session.applyMotionToClip(second, 2);
	const path = await session.exportTimeline({
		resolution: "p480",
		fps: "fps30",
		bitrate: "mbps5",
	});
	const saved = await picturesOf(await openLocalFile(path as string));
	const source = await picturesOf(film);

	const models = new Models({
		openModelFile: (path) => openStorageFile(path),
		threads: async () => 1,
		goesOn: async () => {},
	});
	const [detector, mesh] = await models.open(["onnxBlazeFace", "onnxFaceMesh"]);
	const isRecognised = async (picture: ImageBitmap, face: ActedFace) => {
		const area = areaOf(face, 2.5);
		const found = await detectFaces(detector, picture, area, 128, 0.5);
		for (const each of found) {
			const aside = Math.hypot(each.centre.x - face.x, each.centre.y - face.y);
			// The other one may stand beside it.
			if (aside > face.size / 2 || each.width < face.size / 2) continue;
			if ((await meshOf(mesh, picture, each)).certainty > 0.5) return true;
		}
		return false;
	};
	const { context } = readableCanvas({ width: 24, height: 24 }, "low");
	const changeOf = (one: ImageBitmap, two: ImageBitmap, face: ActedFace) => {
		const a = drawArea(context, one, areaOf(face, 0.6)).data;
		const b = drawArea(context, two, areaOf(face, 0.6)).data;
		return (
			a.reduce((sum, v, i) => sum + Math.abs(v - (b[i] as number)), 0) /
			a.length
		);
	};

	const bare: string[] = [];
	let sitterSeen = 0;
	const frames = Math.floor(session.durationSec * 30) - 1;
	for (let frame = 0; frame < frames; frame++) {
		const time = (frame + 0.5) / 30;
		const sourceSec = time < 4 ? time : 4 + (time - 4) * 2;
		const picture = await saved(time);
		const original = await source(sourceSec);
		const walker = actors.walker(sourceSec);
		const sitter = actors.sitter(sourceSec) as ActedFace;
		if (await isRecognised(picture, sitter)) sitterSeen++;
		if (walker && !isHidden(walker)) {
			const change = changeOf(picture, original, walker);
			if (change < 5 || (await isRecognised(picture, walker)))
				bare.push(`${sourceSec.toFixed(2)} (${change.toFixed(1)})`);
		}
		picture.close();
		original.close();
	}
	expect(bare).toEqual([]);
	// Others stay as they are.
	expect(sitterSeen / frames).toBeGreaterThan(0.9);
	await session.close();
});
