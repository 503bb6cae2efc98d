/*
 * Runs FaceFollower over acted scenes whose heads and detected faces are set apart, so that a head
 * can be there while its face is misplaced. Two tests read trails at chosen moments through
 * follow; the last one drives the follower itself to end a shot.
 */
import { expect, test } from "vitest";
import type { DetectedFace } from "../answers/detectedFace.ts";
import { FaceFollower, type Scene } from "./faceFollower.ts";
import { placeAt } from "./faceTrails.ts";

const picture = { width: 1000, height: 500 };

const faceAt = (x: number): DetectedFace => ({
	centre: { x, y: 200 },
	width: 100,
	height: 100,
	angle: 0,
	certainty: 0.9,
});

/** Heads that always look the same, and the faces that the detector sees of them. */
class ActedScene implements Scene {
	readonly picture = picture;
	constructor(
		readonly timeSec: number,
		readonly heads: readonly number[],
		private readonly faces: readonly number[],
	) {}
	findFaces = async (_isLast?: boolean) => this.faces.map(faceAt);
	findFacesNear = async ({ centre }: DetectedFace) =>
		this.faces.filter((x) => Math.abs(x - centre.x) < 130).map(faceAt);
	/**
	 * Remembers a head by its index, so heads must keep their order from scene to scene. With none
	 * within 30 pixels the index is -1, and nothing is found.
	 */
	likenessOf({ centre }: DetectedFace) {
		const who = this.heads.findIndex((x) => Math.abs(x - centre.x) < 30);
		return (scene: Scene) => {
			const x = (scene as ActedScene).heads[who];
			return x === undefined ? undefined : { face: faceAt(x), likeness: 0.95 };
		};
	}
	close() {}
}

/** Where the middle of what hides each face is at some moments, in the picture's pixels. */
async function follow(
	sceneAt: (timeSec: number) => ActedScene,
	times: readonly number[],
) {
	const follower = new FaceFollower();
	for (let at = 0; at <= 24; at++) await follower.next(sceneAt(at / 12), false);
	return follower.trails(picture, [0, 2]).map(({ places }) =>
		times.map((time) => {
			const place = placeAt(places, time);
			return place && Math.round(place[1] * picture.width);
		}),
	);
}

test("a face stays on its head while one is seen between two people", async () => {
	// 355 is 0.45 widths from one head and 0.55 from the other: it counts as between them, so
	// neither may take it from beyond 0.35.
	const scene = (time: number) =>
		new ActedScene(time, [300, 400], time > 0.9 ? [300, 355] : [300, 400]);
	expect(await follow(scene, [0.5, 1, 1.5])).toEqual([
		[300, 300, 300],
		[400, 400, 400],
	]);
});

test("half a face is hidden until it has left the picture", async () => {
	const headAt = (time: number) => 800 + 150 * time;
	const scene = (time: number) => {
		const x = headAt(time);
		return new ActedScene(time, x < 960 ? [x] : [], x < 960 ? [x] : []);
	};
	// From 960 on nothing is found, so 1025, beyond the edge at 1000, comes from going on at 150 a
	// second.
	const [places = []] = await follow(scene, [0.5, 1.2, 1.5]);
	expect(places).toEqual([875, 980, 1025]);
});

test("who comes after the last search is hidden until the shot ends", async () => {
	const follower = new FaceFollower();
	for (const time of [0, 0.1, 0.2]) {
		const scene = new ActedScene(time, [300], [300]);
		scene.findFaces = async (isLast = false) => (isLast ? [faceAt(300)] : []);
		await follower.next(scene, false);
	}
	await follower.next(new ActedScene(0.3, [], []), true);
	const [hidden] = follower.trails(picture, [0, 1]);
	// The face is first found at 0.2, when the shot ends, then followed back to 0 and kept until
	// just before the cut at 0.3.
	expect(hidden?.places.map(([time]) => time)).toEqual([0, 0.298]);
});
