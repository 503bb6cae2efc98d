import { readableCanvas } from "../../media/readableCanvas.ts";
import { CutFinder } from "../../models/pictures/cutFinder.ts";
import { type Area, type Size, sizeWithin } from "../../render/placement.ts";
import { joined, type Move, moveOf } from "../../steady/cameraMove.ts";
import { followPoints } from "../../steady/followPoints.ts";
import { pyramidOf, shadesOf } from "../../steady/shades.ts";
import { pixelsAt } from "../follow/pixelsAt.ts";
import { SceneFollower } from "../follow/sceneFollower.ts";
import type { SeenThing } from "../follow/thingTrail.ts";
import { ontoPlan, type SceneView } from "./filmedScene.ts";

/** Finer pictures tell no more about where things are … */
const longestSide = 360;
/** … but are seen where a thing was. */
const longestShown = 960;
/** So many pictures tell what a scene usually looks like. */
const mostViews = 16;
/** A picture is one of those that were seen when it differs by no more, of 255 levels. */
const samePicture = 12;

/** A small picture of a scene. */
export interface Look extends Size {
	timeSec: number;
	move: Move;
	data: Uint8ClampedArray;
	things?: readonly SeenThing[];
}

/** A large one, and which of the looks shows the same. */
export interface WideView extends SceneView {
	at: number;
}

/** What a film showed of one scene, which the camera moves. */
export class SeenScene {
	readonly looks: Look[] = [];
	readonly views: WideView[] = [];
	/** Of the looks. */
	size: Size = { width: 1, height: 1 };
	endSec = Number.POSITIVE_INFINITY;
	/** When the camera's way couldn't be followed any more. */
	lostSec?: number;
	readonly #follower: SceneFollower;
	readonly #cuts = new CutFinder();
	#everyView = 1;
	#isOver = false;

	constructor(first: ImageBitmap) {
		this.#follower = new SceneFollower(first);
	}

	/** Pictures come in their order, some each second. */
	see(
		picture: ImageBitmap,
		timeSec: number,
		things?: readonly SeenThing[],
	): void {
		if (this.#isOver) return;
		const isCut = this.#cuts.isCut(picture);
		const move = isCut ? undefined : this.#follower.follow(picture);
		if (!move) {
			this.#isOver = true;
			this.endSec = timeSec;
			// What is cut to shows something else.
			if (!isCut) this.lostSec = timeSec;
			return;
		}
		this.size = sizeWithin(picture, longestSide);
		const at = this.looks.length;
		const { data } = pixelsAt(this.size, picture);
		this.looks.push({ ...this.size, timeSec, move, data, things });
		if (at % this.#everyView === 0) this.#keepView(picture, move, at);
	}

	#keepView(picture: ImageBitmap, move: Move, at: number): void {
		const shown = readableCanvas(sizeWithin(picture, longestShown));
		const { width, height } = shown.canvas;
		shown.context.drawImage(picture, 0, 0, width, height);
		this.views.push({ picture: shown.canvas, move, at });
		if (this.views.length < 2 * mostViews) return;
		this.#everyView *= 2;
		const kept = this.views.filter((_, at) => at % 2 === 0);
		this.views.splice(0, Number.POSITIVE_INFINITY, ...kept);
	}

	/** Which of the looks is at a picture. */
	lookAt(picture: ImageBitmap): number | undefined {
		const pixels = pixelsAt(this.size, picture).data;
		let [best, least] = [0, Number.POSITIVE_INFINITY];
		for (const [at, { data }] of this.looks.entries()) {
			let difference = 0;
			for (let i = 0; i < data.length; i += 28)
				difference += Math.abs((data[i] as number) - (pixels[i] as number));
			if (difference >= least) continue;
			[best, least] = [at, difference];
		}
		return least < samePicture * (pixels.length / 28) ? best : undefined;
	}

	/** What all pictures show together, in heights of a picture. */
	area(): Area {
		let [left, top, right, bottom] = [0, 0, 0, 0];
		const whole = { place: new DOMMatrix(), width: 1, height: 1 };
		for (const { width, height, move } of this.looks) {
			const onto = ontoPlan({ width, height }, move, whole);
			for (const [x, y] of [
				[0, 0],
				[width, 0],
				[0, height],
				[width, height],
			] as const) {
				const place = onto.transformPoint({ x, y });
				left = Math.min(left, place.x);
				right = Math.max(right, place.x);
				top = Math.min(top, place.y);
				bottom = Math.max(bottom, place.y);
			}
		}
		return { left, top, width: right - left, height: bottom - top };
	}
}

/** What a picture shows that was taken near a look. */
export function lookNear(
	near: Look,
	picture: ImageBitmap,
	timeSec: number,
): Look {
	const { width, height } = near;
	const { data } = pixelsAt(near, picture);
	const points = followPoints(
		pyramidOf(shadesOf(near)),
		pyramidOf(shadesOf({ width, height, data })),
	);
	const step = moveOf(points, width, height);
	const move = step ? joined(near.move, step) : near.move;
	return { width, height, timeSec, data, move };
}
