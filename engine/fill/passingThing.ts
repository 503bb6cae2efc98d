import { boundsOf } from "../mask/boundsOf.ts";
import { boxBlur } from "../mask/boxBlur.ts";
import { drawMask, readMask } from "../mask/maskPicture.ts";
import { readableCanvas } from "../media/readableCanvas.ts";
import { grown, isIn, shared, sizeOf } from "../models/areas.ts";
import { isBeing } from "../models/beings.ts";
import { CutFinder } from "../models/cutFinder.ts";
import { type Area, type Size, sizeWithin } from "../render/placement.ts";
import { joined, type Move, moveOf } from "../steady/cameraMove.ts";
import { followPoints } from "../steady/followPoints.ts";
import { pyramidOf, shadesOf } from "../steady/shades.ts";
import { fillHole } from "./fillHole.ts";
import {
	ontoPlan,
	planOf,
	type ScenePlan,
	type SceneView,
	usualScene,
} from "./filmedScene.ts";
import { SceneFollower } from "./sceneFollower.ts";
import { type SeenThing, trailOf } from "./thingTrail.ts";

/** Finer pictures tell no more about where things are … */
const longestSide = 360;
/** … but are seen where a thing was. */
const longestShown = 960;
/** So many pictures tell what a scene usually looks like. */
const mostViews = 16;
/** A larger scene, by a picture's size, has no room in a phone's memory. */
const largestScene = 8;
/** What differs by more from the empty scene stands in it. */
const different = 20;
/** So much of a thing differs from the scene without it, where that is known. */
const leastSeen = 0.5;
/** Where more of the picture differs beside it, the scene is lost. */
const mostElsewhere = 0.12;
/** So much of somebody is part of the thing when both can't be told apart. */
const mostShared = 0.5;
/** So far things get from one look to the next, by the picture's height. */
const farthest = 0.05;
/** Around a thing so much goes with it. */
const rim = 0.015;
/** A thing doesn't grow by more than this unless it meets another. */
const mostGrowth = 2;
const leastLeft = 0.15;
/** What is larger than this, by the thing's size, belongs to it also where it reaches away from it. */
const leastPart = 0.25;
/** Arms reach a little out of where somebody is expected. */
const leastInside = 0.8;
/** Arms and legs reach out of where somebody is seen, by a share of that. */
const beside = 0.2;

/** A picture is one of those that were seen when it differs by no more, of 255 levels. */
const samePicture = 12;
/** More than this of what is behind it can't be made up. */
const mostHidden = 0.4;

/** Times of a film are rounded when they are stored. */
const rounding = 0.001;

interface Look extends Size {
	timeSec: number;
	move: Move;
	data: Uint8ClampedArray;
	things?: readonly SeenThing[];
	/** Whether the thing is found, and nothing else is taken for it. */
	isSure: boolean;
	/** Where the thing is. */
	area?: Area;
	/** What is no part of the empty scene: 1, or 2 for the thing. */
	stands: Uint8Array;
}

/**
 * A thing that goes its own way through a scene. What is behind it is seen before or after, also
 * when the camera moves.
 */
export class PassingThing {
	readonly #follower: SceneFollower;
	readonly #looks: Look[] = [];
	readonly #views: (SceneView & { at: number })[] = [];
	#everyView = 1;
	#size: Size = { width: 1, height: 1 };
	#scene?: OffscreenCanvas;
	#plan?: ScenePlan;
	#kind?: number;
	/** The scene's. */
	#endSec = Number.POSITIVE_INFINITY;
	#isOver = false;
	readonly #cuts = new CutFinder();
	/** From then on it may be seen again. */
	lostSec?: number;

	/** Somebody moves, also without going anywhere. */
	get isBeing(): boolean {
		return this.#kind !== undefined && isBeing({ kind: this.#kind });
	}

	constructor(first: ImageBitmap) {
		this.#follower = new SceneFollower(first);
	}

	/** Gets to know the scene; pictures come in their order, some each second. */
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
			this.#endSec = timeSec;
			// What is cut to shows something else.
			if (!isCut) this.lostSec = timeSec;
			return;
		}
		this.#size = sizeWithin(picture, longestSide);
		const at = this.#looks.length;
		this.#looks.push({
			...this.#size,
			timeSec,
			move,
			data: pixelsOf(picture, this.#size),
			things,
			isSure: false,
			stands: new Uint8Array(),
		});
		if (at % this.#everyView) return;
		const shown = readableCanvas(sizeWithin(picture, longestShown));
		shown.context.drawImage(
			picture,
			0,
			0,
			shown.canvas.width,
			shown.canvas.height,
		);
		this.#views.push({ picture: shown.canvas, move, at });
		if (this.#views.length < 2 * mostViews) return;
		this.#everyView *= 2;
		const kept = this.#views.filter((_, at) => at % 2 === 0);
		this.#views.splice(0, Number.POSITIVE_INFINITY, ...kept);
	}

	/** Whether it can be followed, and what is behind it is known; `mask` covers it in `picture`. */
	find(mask: OffscreenCanvas, picture: ImageBitmap): boolean {
		const looks = this.#looks;
		if (looks.length < 3) return false;
		const { width, height } = this.#size;
		const area = areaOf(looks);
		if (area.width * area.height > (largestScene * width) / height)
			return false;
		const first = this.#lookAt(picture);
		if (first === undefined) return false;
		const covered = readMask(mask, this.#size).alpha;
		const marked = boundsOf({
			width,
			height,
			shares: Float32Array.from(covered, (c) => c / 255),
		});
		if (!marked) return false;
		const { trail, kind } = trailOf(
			looks.map(({ things }) => things),
			first,
			{
				left: marked.left / width,
				top: marked.top / height,
				width: marked.width / width,
				height: marked.height / height,
			},
		);
		this.#kind = kind;
		for (const [at, look] of looks.entries()) {
			const area = trail[at];
			look.area = area && grown(area, beside);
		}
		const plan = planOf(area, height);
		const usual = usualScene(
			this.#views.map((view) => this.#without(view)),
			plan,
		);
		for (const look of looks) look.stands = standsIn(look, usual, plan);
		const isThing = Uint8Array.from(covered, (share) => Number(share > 127));
		const size = sum(isThing);
		const { stands } = looks[first] as Look;
		const seen = sum(stands.map((is, at) => is & (isThing[at] as number)));
		if (seen < leastSeen * size) return false;
		for (const step of [1, -1]) this.#track(first, step, isThing, size);
		const found = looks.filter(({ isSure }) => isSure).length;
		if (found < looks.length / 2) return false;
		this.lostSec = looks.find(({ isSure }) => !isSure)?.timeSec ?? this.lostSec;
		return this.#empty();
	}

	/** A view without what is where the thing is. */
	#without({ picture, move, at }: SceneView & { at: number }): SceneView {
		const area = this.#looks[at]?.area;
		if (!area) return { picture, move };
		const { canvas, context } = readableCanvas(picture);
		context.drawImage(picture, 0, 0);
		const { width, height } = picture;
		context.clearRect(
			area.left * width,
			area.top * height,
			area.width * width,
			area.height * height,
		);
		return { picture: canvas, move };
	}

	/** Which of the looks is at a picture. */
	#lookAt(picture: ImageBitmap): number | undefined {
		const pixels = pixelsOf(picture, this.#size);
		let [best, least] = [0, Number.POSITIVE_INFINITY];
		for (const [at, { data }] of this.#looks.entries()) {
			let difference = 0;
			for (let i = 0; i < data.length; i += 28)
				difference += Math.abs((data[i] as number) - (pixels[i] as number));
			if (difference >= least) continue;
			[best, least] = [at, difference];
		}
		return least < samePicture * (pixels.length / 28) ? best : undefined;
	}

	/** Marks the thing in all looks on one side of the first one. */
	#track(first: number, step: number, isThing: Uint8Array, size: number): void {
		const { width, height } = this.#size;
		const reach = Math.ceil(farthest * height);
		let last: Uint8Array = isThing;
		for (let at = first; this.#looks[at]; at += step) {
			const look = this.#looks[at] as Look;
			const { stands, area } = look;
			const near = area
				? Float32Array.from(stands, (_, i) =>
						Number(
							isIn(area, {
								x: ((i % width) + 0.5) / width,
								y: Math.floor(i / width) / height,
							}),
						),
					)
				: boxBlur(Float32Array.from(last), width, height, reach);
			const found = partsNear(stands, near, width, leastPart * size);
			const now = sum(found);
			const others = sum(stands) - now;
			if (
				others > mostElsewhere * stands.length ||
				(!area && now > mostGrowth * size) ||
				this.#isMixed(look, found)
			)
				return;
			look.isSure = true;
			for (const [i, is] of found.entries()) if (is) stands[i] = 2;
			if (now > leastLeft * size) last = found;
		}
	}

	/** Whether somebody else is taken for a part of it. */
	#isMixed({ things, area }: Look, found: Uint8Array): boolean {
		const { width, height } = this.#size;
		return (things ?? []).some((thing) => {
			if (thing.kind !== this.#kind) return false;
			if (area && shared(area, thing.area) > 0.9 * sizeOf(thing.area))
				return false;
			let [all, taken] = [0, 0];
			for (const [i, is] of found.entries()) {
				const place = {
					x: ((i % width) + 0.5) / width,
					y: (Math.floor(i / width) + 0.5) / height,
				};
				if (!isIn(thing.area, place)) continue;
				all++;
				taken += is;
			}
			return taken > (mostShared / 2) * all;
		});
	}

	/** The scene without the thing, as finely as it is shown. */
	#empty(): boolean {
		const { picture } = this.#views[0] as SceneView;
		const { width, height } = this.#size;
		const plan = planOf(areaOf(this.#looks), picture.height);
		const sure = this.#views.filter(({ at }) => this.#looks[at]?.isSure);
		const views = sure.map(({ picture, move, at }) => {
			const { canvas, context } = readableCanvas(picture);
			context.drawImage(picture, 0, 0);
			context.globalCompositeOperation = "destination-out";
			const { stands } = this.#looks[at] as Look;
			const isThing = stands.map((is) => Number(is === 2));
			const alpha = around(isThing, this.#size, rim);
			const hole = drawMask({ width, height, alpha });
			context.drawImage(hole, 0, 0, picture.width, picture.height);
			return { picture: canvas, move };
		});
		const scene = usualScene(views, plan);
		const context = scene.getContext("2d") as OffscreenCanvasRenderingContext2D;
		const pixels = context.getImageData(0, 0, plan.width, plan.height);
		const needed = readMask(this.#path(plan), plan).alpha;
		const hole = Uint8Array.from(needed, (share, at) =>
			pixels.data[at * 4 + 3] ? 0 : share ? 1 : 2,
		);
		const missing = hole.reduce((all, is) => all + Number(is === 1), 0);
		const path = needed.reduce((all, share) => all + Number(share > 0), 0);
		if (missing > mostHidden * path) return false;
		if (missing) {
			fillHole(pixels, hole);
			for (const [at, is] of hole.entries())
				if (is === 1) pixels.data[at * 4 + 3] = 255;
			context.putImageData(pixels, 0, 0);
		}
		this.#scene = scene;
		this.#plan = plan;
		return true;
	}

	/** Wherever in the scene the thing was. */
	#path(plan: ScenePlan): OffscreenCanvas {
		const { canvas, context } = readableCanvas(plan);
		const { width, height } = this.#size;
		for (const { stands, move } of this.#looks) {
			const isThing = stands.map((is) => Number(is === 2));
			const alpha = around(isThing, this.#size, 2 * rim);
			context.setTransform(ontoPlan(this.#size, move, plan));
			context.drawImage(drawMask({ width, height, alpha }), 0, 0);
		}
		return canvas;
	}

	/** The picture without it. */
	erase(picture: ImageBitmap, timeSec: number): ImageBitmap {
		const [scene, plan] = [this.#scene, this.#plan];
		const before =
			this.#looks.findLast((look) => look.timeSec <= timeSec + rounding) ??
			this.#looks[0];
		const after =
			this.#looks.find((look) => look.timeSec >= timeSec - rounding) ?? before;
		if (!scene || !plan || !before || !after || timeSec > this.#endSec)
			return picture;
		const { width, height } = this.#size;
		const isThing = before.stands.map((is, at) =>
			Number(is === 2 || after.stands[at] === 2),
		);
		if (!sum(isThing)) return picture;
		const isNearer = timeSec - before.timeSec < after.timeSec - timeSec;
		const move = this.#moveIn(picture, isNearer ? before : after);
		const alpha = around(isThing, this.#size, rim);
		const { canvas, context } = readableCanvas(picture);
		context.drawImage(
			drawMask({ width, height, alpha }),
			0,
			0,
			picture.width,
			picture.height,
		);
		context.globalCompositeOperation = "source-in";
		context.setTransform(ontoPlan(picture, move, plan).inverse());
		context.drawImage(scene, 0, 0);
		context.resetTransform();
		context.globalCompositeOperation = "destination-over";
		context.drawImage(picture, 0, 0);
		picture.close();
		return canvas.transferToImageBitmap();
	}

	#moveIn(picture: ImageBitmap, near: Look): Move {
		const { width, height } = this.#size;
		const pyramid = (data: Uint8ClampedArray) =>
			pyramidOf(shadesOf({ width, height, data } as ImageData));
		const points = followPoints(
			pyramid(near.data),
			pyramid(pixelsOf(picture, this.#size)),
		);
		const step = moveOf(points, width, height);
		return step ? joined(near.move, step) : near.move;
	}
}

const sum = (values: ArrayLike<number>): number => {
	let all = 0;
	for (let at = 0; at < values.length; at++) all += values[at] as number;
	return all;
};

function pixelsOf(
	picture: CanvasImageSource,
	{ width, height }: Size,
): Uint8ClampedArray {
	const { context } = readableCanvas({ width, height });
	context.drawImage(picture, 0, 0, width, height);
	return context.getImageData(0, 0, width, height).data;
}

/** What all pictures show together, in heights of a picture. */
function areaOf(looks: readonly Look[]) {
	let [left, top, right, bottom] = [0, 0, 0, 0];
	const whole = { place: new DOMMatrix(), width: 1, height: 1 };
	for (const { width, height, move } of looks) {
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

/** Where a picture differs from the usual scene: 1 for each pixel. */
function standsIn(
	{ width, height, move, data, area }: Look,
	usual: OffscreenCanvas,
	plan: ScenePlan,
): Uint8Array {
	const { context } = readableCanvas({ width, height });
	context.setTransform(ontoPlan({ width, height }, move, plan).inverse());
	context.drawImage(usual, 0, 0);
	const scene = context.getImageData(0, 0, width, height).data;
	const isOther = new Float32Array(width * height);
	for (let y = 1; y < height - 1; y++)
		for (let x = 1; x < width - 1; x++) {
			const at = y * width + x;
			if ((scene[at * 4 + 3] as number) < 250) {
				const place = { x: (x + 0.5) / width, y: (y + 0.5) / height };
				if (area && isIn(area, place)) isOther[at] = 1;
				continue;
			}
			let least = 255;
			// The camera's way is known to a pixel only.
			for (const step of [0, -1, 1, -width, width]) {
				const to = (at + step) * 4;
				let most = 0;
				for (let part = 0; part < 3; part++)
					most = Math.max(
						most,
						Math.abs(
							(data[at * 4 + part] as number) - (scene[to + part] as number),
						),
					);
				if (most < least) least = most;
			}
			isOther[at] = least > different ? 1 : 0;
		}
	const near = boxBlur(isOther, width, height, 1);
	return Uint8Array.from(near, (share) => Number(share > 0.5));
}

/** All connected parts of what stands in the scene that lie mostly near, and of the others what is near. */
function partsNear(
	stands: Uint8Array,
	near: Float32Array,
	width: number,
	least: number,
): Uint8Array {
	const found = new Uint8Array(stands.length);
	const isSeen = new Uint8Array(stands.length);
	for (let start = 0; start < stands.length; start++) {
		if (!stands[start] || isSeen[start] || !((near[start] as number) > 0.001))
			continue;
		const part = [start];
		isSeen[start] = 1;
		let inside = 0;
		// Grows while it is walked through.
		for (const at of part) {
			if ((near[at] as number) > 0.001) inside++;
			for (const next of [at - 1, at + 1, at - width, at + width]) {
				if (!stands[next] || isSeen[next]) continue;
				isSeen[next] = 1;
				part.push(next);
			}
		}
		const isWhole = inside > leastInside * part.length;
		// A ball beside somebody is something else.
		if (!isWhole && inside < least) continue;
		for (const at of part)
			if (isWhole || (near[at] as number) > 0.001) found[at] = 1;
	}
	return found;
}

/** A soft mask of what is marked and a little around it. */
function around(
	isMarked: Uint8Array,
	{ width, height }: Size,
	by: number,
): Uint8Array<ArrayBuffer> {
	const reach = Math.max(1, Math.round(by * height));
	const marked = Float32Array.from(isMarked, (is) => Number(is > 0));
	// What looks like the ground in the middle of it goes as well.
	const whole = boxBlur(marked, width, height, 3 * reach).map((share, at) =>
		Math.max(marked[at] as number, Number(share > 0.4)),
	);
	const wide = boxBlur(whole, width, height, reach).map((share) =>
		Number(share > 0.02),
	);
	return Uint8Array.from(
		boxBlur(wide, width, height, 1),
		(share) => share * 255,
	);
}
