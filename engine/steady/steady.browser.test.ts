import {
	BufferTarget,
	CanvasSource,
	Mp4OutputFormat,
	Output,
	Quality,
} from "mediabunny";
import { beforeAll, expect, test } from "vitest";
import { CompositorController } from "../../src/native/compositorController.ts";
import { startVersionMaker } from "../../src/native/versionMaker.ts";
import {
	loadLocalFiles,
	openLocalFile,
	writeLocalFile,
} from "../../src/platform/files/localFiles.ts";
import type { Media } from "../media/media.ts";
import { openMedia } from "../media/openMedia.ts";
import { pictureBitmap } from "../media/pictureBitmap.ts";
import type { EngineFiles } from "../protocol/files.ts";
import { testClip } from "../render/testProject.ts";
import { findCameraPath } from "./cameraPath.ts";

const films = new Map<string, File>();
const files: EngineFiles = {
	open: async (path) => films.get(path) as File,
	create: async (path) => {
		const folder = await navigator.storage.getDirectory();
		const name = crypto.randomUUID();
		const handle = await folder.getFileHandle(name, { create: true });
		return {
			place: name,
			commit: async () => void films.set(path, await handle.getFile()),
			discard: () => folder.removeEntry(name),
		};
	},
};
const count = 75;
const fps = 30;
let engine: CompositorController;

beforeAll(async () => {
	await loadLocalFiles();
	engine = new CompositorController(files);
	await engine.initialize();
	engine.compositorSetPreviewSize(320, 180);
});

/** A wall of coloured stones with a red one, filmed by a hand that trembles and turns. */
async function shakyFilm(rotation: 0 | 90): Promise<File> {
	const wall = new OffscreenCanvas(800, 600);
	const paint = wall.getContext("2d") as OffscreenCanvasRenderingContext2D;
	let seed = 3;
	const random = (most: number) => {
		seed = (seed * 48271) % 2147483647;
		return seed % most;
	};
	for (let i = 0; i < 3000; i++) {
		paint.fillStyle = `hsl(${150 + random(90)} 40% ${20 + random(60)}%)`;
		paint.fillRect(random(800), random(600), 8 + random(30), 8 + random(30));
	}
	paint.fillStyle = "#f00";
	paint.fillRect(385, 285, 30, 30);

	const canvas = new OffscreenCanvas(320, 180);
	const context = canvas.getContext("2d") as OffscreenCanvasRenderingContext2D;
	const output = new Output({
		format: new Mp4OutputFormat(),
		target: new BufferTarget(),
	});
	const source = new CanvasSource(canvas, {
		codec: "avc",
		quality: new Quality({ bitrate: 4_000_000 }),
	});
	output.addVideoTrack(source, { rotation });
	await output.start();
	for (let i = 0; i < count; i++) {
		context.resetTransform();
		context.translate(
			160 + 7 * Math.sin(i * 1.1) + i / 3,
			90 + 6 * Math.cos(i * 1.7),
		);
		context.rotate(0.02 * Math.sin(i * 0.9));
		context.drawImage(wall, -400, -300);
		await source.add(i / fps, 1 / fps);
	}
	await output.finalize();
	return new File([output.target.buffer as ArrayBuffer], "shaky.mp4");
}

/** How unevenly the red stone moves, in pixels from picture to picture. */
async function trembleOf(media: Media): Promise<number> {
	const pictures = media.pictures();
	const xs: number[] = [];
	const ys: number[] = [];
	for (let i = 0; i < count; i++) {
		const picture = await pictures?.frameAt(i / fps);
		if (!picture) throw new Error("A picture is missing.");
		const bitmap = pictureBitmap(picture, 320 * 180);
		picture.close();
		const { width, height } = bitmap;
		const context = new OffscreenCanvas(width, height).getContext(
			"2d",
		) as OffscreenCanvasRenderingContext2D;
		context.drawImage(bitmap, 0, 0);
		const { data } = context.getImageData(0, 0, width, height);
		let [x, y, weight] = [0, 0, 0];
		for (let at = 0; at < width * height; at++) {
			const [red = 0, green = 0] = data.subarray(4 * at, 4 * at + 2);
			if (red - green < 120) continue;
			x += (at % width) * (red - green);
			y += Math.floor(at / width) * (red - green);
			weight += red - green;
		}
		xs.push(x / weight);
		ys.push(y / weight);
	}
	pictures?.close();
	const changeOf = (places: readonly number[], i: number) => {
		const [a = 0, b = 0, c = 0] = places.slice(i, i + 3);
		return a - 2 * b + c;
	};
	let sum = 0;
	for (let i = 0; i < count - 2; i++)
		sum += Math.hypot(changeOf(xs, i), changeOf(ys, i));
	return sum / (count - 2);
}

test.each([0, 90] as const)(
	"a trembling film is saved calmly, also when it is stored turned by %i degrees",
	async (rotation) => {
		const film = await shakyFilm(rotation);
		films.set("shaky.mp4", film);
		const shaky = await openMedia(film);
		const { width, height } = shaky.info;
		const path = await findCameraPath(film, [0, 99], () => {});
		expect(path.times).toHaveLength(count);
		await engine.compositorOpenEdl({
			clips: [
				testClip("clip_0", { path: "shaky.mp4", trimEndSec: count / fps }),
			],
			transitions: [],
		});
		engine.compositorSetCanvasSize(width, height);
		engine.compositorSetSteadying("shaky.mp4", { ...path, strength: 50 });
		await engine.startCompositorExport({
			outputPath: "calm.mp4",
			width,
			height,
			fps,
			bitrate: 4_000_000,
			audioBitrate: 0,
			muted: true,
		});
		const calm = await openMedia(films.get("calm.mp4") as File);
		expect(await trembleOf(shaky)).toBeGreaterThan(8);
		expect(await trembleOf(calm)).toBeLessThan(0.5);

		// Tools that change its pictures get them, and give them back, as they are seen.
		const paths = ["steady/shaky.mp4", "steady/changed.mp4"] as const;
		await writeLocalFile(paths[0], film);
		const maker = startVersionMaker({ change: async (picture) => picture });
		const steadying = { ...path, strength: 50 };
		await maker.calls.changePictures(...paths, [0, 1], steadying, () => {});
		maker.end();
		const changed = await openMedia(await openLocalFile(paths[1]));
		expect(changed.info).toMatchObject({ width, height });
		expect(await trembleOf(changed)).toBeLessThan(0.5);
	},
);
