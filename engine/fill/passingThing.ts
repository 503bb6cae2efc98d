import { boundsOf } from "../mask/boundsOf.ts";
import { drawMask, readMask } from "../mask/maskPicture.ts";
import { readableCanvas } from "../media/readableCanvas.ts";
import { grown } from "../models/areas.ts";
import { isBeing } from "../models/beings.ts";
import { joined, type Move, moveOf } from "../steady/cameraMove.ts";
import { followPoints } from "../steady/followPoints.ts";
import { pyramidOf, shadesOf } from "../steady/shades.ts";
import { type EmptyScene, emptyScene, rim } from "./emptyScene.ts";
import { ontoPlan, planOf, type SceneView, usualScene } from "./filmedScene.ts";
import { countOf, type MarkedLook, markThing } from "./markThing.ts";
import { pixelsAt } from "./pixelsAt.ts";
import { type Look, SeenScene, type WideView } from "./seenScene.ts";
import { softlyAround } from "./softlyAround.ts";
import { standsIn } from "./standsIn.ts";
import { type SeenThing, trailOf } from "./thingTrail.ts";

/** A larger scene, by a picture's size, has no room in a phone's memory. */
const largestScene = 8;
/** So much of a thing differs from the scene without it, where that is known. */
const leastSeen = 0.5;
/** Arms and legs reach out of where somebody is seen, by a share of that. */
const beside = 0.2;
/** Times of a film are rounded when they are stored. */
const rounding = 0.001;

/**
 * A thing that goes its own way through a scene. What is behind it is seen before or after, also
 * when the camera moves.
 */
export class PassingThing {
	readonly #seen: SeenScene;
	#looks: MarkedLook[] = [];
	#scene?: EmptyScene;
	#kind?: number;
	#lostSec?: number;

	/** Somebody moves, also without going anywhere. */
	get isBeing(): boolean {
		return this.#kind !== undefined && isBeing({ kind: this.#kind });
	}

	/** From then on it may be seen again. */
	get lostSec(): number | undefined {
		return this.#lostSec ?? this.#seen.lostSec;
	}

	constructor(first: ImageBitmap) {
		this.#seen = new SeenScene(first);
	}

	/** Gets to know the scene; pictures come in their order, some each second. */
	see(
		picture: ImageBitmap,
		timeSec: number,
		things?: readonly SeenThing[],
	): void {
		this.#seen.see(picture, timeSec, things);
	}

	/** Whether it can be followed, and what is behind it is known; `mask` covers it in `picture`. */
	find(mask: OffscreenCanvas, picture: ImageBitmap): boolean {
		const { looks, size, views } = this.#seen;
		if (looks.length < 3) return false;
		const { width, height } = size;
		const area = this.#seen.area();
		if (area.width * area.height > (largestScene * width) / height)
			return false;
		const first = this.#seen.lookAt(picture);
		if (first === undefined) return false;
		const covered = readMask(mask, size).alpha;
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
		const areas = trail.map((area) => area && grown(area, beside));
		const plan = planOf(area, height);
		const usual = usualScene(
			views.map((view) => without(view, areas[view.at])),
			plan,
		);
		this.#looks = looks.map((look, at) => ({
			...look,
			area: areas[at],
			stands: standsIn(look, areas[at], usual, plan),
			isSure: false,
		}));
		const isThing = Uint8Array.from(covered, (share) => Number(share > 127));
		const { stands } = this.#looks[first] as MarkedLook;
		const seen = countOf(stands.map((is, at) => is & (isThing[at] as number)));
		if (seen < leastSeen * countOf(isThing)) return false;
		markThing(this.#looks.slice(first), isThing, kind);
		markThing(this.#looks.slice(0, first + 1).reverse(), isThing, kind);
		const lost = this.#looks.filter(({ isSure }) => !isSure);
		if (lost.length > looks.length / 2) return false;
		this.#lostSec = lost[0]?.timeSec;
		this.#scene = emptyScene(this.#seen, this.#looks);
		return this.#scene !== undefined;
	}

	/** The picture without it. */
	erase(picture: ImageBitmap, timeSec: number): ImageBitmap {
		const looks = this.#looks;
		const scene = this.#scene;
		const before =
			looks.findLast((look) => look.timeSec <= timeSec + rounding) ?? looks[0];
		const after =
			looks.find((look) => look.timeSec >= timeSec - rounding) ?? before;
		if (!scene || !before || !after || timeSec > this.#seen.endSec)
			return picture;
		const isThing = before.stands.map((is, at) =>
			Number(is === 2 || after.stands[at] === 2),
		);
		if (!isThing.includes(1)) return picture;
		const isNearer = timeSec - before.timeSec < after.timeSec - timeSec;
		const move = moveIn(picture, isNearer ? before : after);
		const mask = drawMask(softlyAround(isThing, before, rim));
		const { canvas, context } = readableCanvas(picture);
		context.drawImage(mask, 0, 0, picture.width, picture.height);
		context.globalCompositeOperation = "source-in";
		context.setTransform(ontoPlan(picture, move, scene.plan).inverse());
		context.drawImage(scene.picture, 0, 0);
		context.resetTransform();
		context.globalCompositeOperation = "destination-over";
		context.drawImage(picture, 0, 0);
		picture.close();
		return canvas.transferToImageBitmap();
	}
}

/** A view without what is in an area. */
function without(
	{ picture, move }: WideView,
	area: MarkedLook["area"],
): SceneView {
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

/** How the scene lies in a picture that was taken near a look. */
function moveIn(picture: ImageBitmap, near: Look): Move {
	const points = followPoints(
		pyramidOf(shadesOf(near)),
		pyramidOf(shadesOf(pixelsAt(near, picture))),
	);
	const step = moveOf(points, near.width, near.height);
	return step ? joined(near.move, step) : near.move;
}
