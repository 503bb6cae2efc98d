import {
	filmPhoto,
	type MovablePhoto,
	withSubject,
} from "../../src/ai/motion/movablePhoto.ts";
import { restyleMedia } from "../../src/media/style/restyleMedia.ts";
import {
	loadLocalFiles,
	openLocalFile,
} from "../../src/platform/files/localFiles.ts";

const glsl = "packages/gui_editor_video/assets/ai_video_editing/glsl";
const [width, height] = [720, 960];

let scene: Promise<string> | undefined;

/** The scene that shows all styles, drawn in one of them. */
export async function filmInStyle(id: string): Promise<Uint8Array> {
	scene ??= filmScene();
	const to = `tmp/${id}.mp4`;
	await restyleMedia({
		from: await scene,
		to,
		style: `${glsl}/${id}.glsl`,
		signal: new AbortController().signal,
	});
	return new Uint8Array(await (await openLocalFile(to)).arrayBuffer());
}

/** A dog before whom a camera goes around in a circle, and so without an end. */
async function filmScene(): Promise<string> {
	await loadLocalFiles();
	const answer = await fetch("/pictures/dog");
	const photo = await createImageBitmap(await answer.blob());
	const canvas = new OffscreenCanvas(width, height);
	const context = canvas.getContext("2d") as OffscreenCanvasRenderingContext2D;
	context.imageSmoothingQuality = "high";
	const side = height * 1.04;
	context.drawImage(photo, (width - side) * 0.85, 0, side, side);
	const plain: MovablePhoto = {
		picture: await createImageBitmap(canvas),
		depths: { width: 1, height: 1, values: new Float32Array(1) },
	};
	return filmPhoto(await withSubject(plain), "circle", () => {});
}
