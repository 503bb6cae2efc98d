import { boundsOf } from "../mask/boundsOf.ts";
import { readMask } from "../mask/maskPicture.ts";
import { readableCanvas } from "../media/readableCanvas.ts";
import { grown } from "../models/areas.ts";
import { isBeing } from "../models/beings.ts";
import { CutFinder } from "../models/cutFinder.ts";
import { person } from "../models/findThings.ts";
import type { Area } from "../render/placement.ts";
import { joined, moveOf } from "../steady/cameraMove.ts";
import { followPoints } from "../steady/followPoints.ts";
import { pyramidOf, shadesOf } from "../steady/shades.ts";
import { aroundBoth, belongings } from "./belongings.ts";
import { ComingPeople } from "./comingPeople.ts";
import { completeScene } from "./completeScene.ts";
import { behindThing, type EmptyScene, emptyScene } from "./emptyScene.ts";
import type { FillingJudge } from "./fillingJudge.ts";
import {
	ontoPlan,
	planOf,
	type ScenePlan,
	type SceneView,
	usualScene,
} from "./filmedScene.ts";
import { isSeen } from "./isSeen.ts";
import { beside, countOf, type MarkedLook, markThing } from "./markThing.ts";
import { pixelsAt } from "./pixelsAt.ts";
import { type Look, SeenScene, type WideView } from "./seenScene.ts";
import { standsIn } from "./standsIn.ts";
import { type SeenThing, trailOf } from "./thingTrail.ts";
import { trailByLook } from "./trailByLook.ts";

/** A larger scene, by a picture's size, has no room in a phone's memory. */
const largestScene = 8;
/** So much of what was marked differs from the scene without the thing. */
const leastSeen = 0.15;
/** Without a trail it is a part of that scene while it stands still: then more has to differ. */
const leastMoved = 0.5;
/** What only stands there hides more of its ground, and is followed by its own look (see `ThingFollower`). */
const mostHidden = 0.4;
/** When it can be told from others for so many seconds, it is gone until then. */
const shortest = 1;
/** A cut is no longer before the first look at what it leads to. */
const cutSec = 1;
/** Times of a film are rounded when they are stored. */
const rounding = 0.001;

/**
 * A thing that goes its own way through a scene. What is behind it is seen before or after, also
 * when the camera moves.
 */
export class PassingThing {
	readonly #seen: SeenScene;
	#looks: MarkedLook[] = [];
	/** Without the thing, as small as the looks. */
	#usual?: EmptyScene;
	#scene?: EmptyScene;
	#kind?: number;
	#lostSec?: number;
	readonly #cuts = new CutFinder();
	#isOver = false;
	#coming?: ComingPeople;

	/** Somebody moves, also without going anywhere. */
	get isBeing(): boolean {
		return this.#kind !== undefined && isBeing({ kind: this.#kind });
	}

	/** Who comes by the one that goes. */
	get coming(): ComingPeople | undefined {
		return this.#coming;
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

	/** What was found in a picture that was seen. */
	noteThings(timeSec: number, things: readonly SeenThing[]): void {
		const look = this.#seen.looks.find((look) => look.timeSec === timeSec);
		if (look) look.things = things;
	}

	/** Whether it can be followed, and what is behind it is known; `mask` covers it in `picture`. */
	find(mask: OffscreenCanvas, picture: ImageBitmap): boolean {
		const { looks, size, views } = this.#seen;
		const last = looks.at(-1);
		if (looks.length < 3 || !last) return false;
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
		const markedArea = {
			left: marked.left / width,
			top: marked.top / height,
			width: marked.width / width,
			height: marked.height / height,
		};
		const named = trailOf(
			looks.map(({ things }) => things),
			first,
			markedArea,
		);
		const { kind } = named;
		this.#kind = kind;
		if (kind === person)
			this.#coming = new ComingPeople(looks, first, markedArea);
		const trail =
			kind === undefined
				? trailByLook(looks, first, mask, markedArea)
				: named.trail;
		const areas = looks.map((_, at) => {
			const area = trail?.[at];
			return area && grown(area, beside);
		});
		const plan = planOf(area, height);
		const usual = usualScene(
			views.map((view) => without(view, areas[view.at])),
			plan,
		);
		completeScene(usual, pathOf(looks, areas, plan));
		this.#usual = { picture: usual, plan };
		const theirs = belongings(
			looks.map(({ things }) => things),
			named.trail,
		);
		this.#looks = looks.map((look, at) => ({
			...look,
			area: kind === undefined ? undefined : areas[at],
			belongings: this.isBeing ? theirs[at] : [],
			stands: standsIn(look, areas[at], usual, plan),
			isSure: false,
		}));
		const { stands } = this.#looks[first] as MarkedLook;
		// Whoever paints over a thing takes some of its ground along.
		const isThing = stands.map((is, at) =>
			Number(is && (covered[at] as number) > 127),
		);
		const painted = covered.filter((share) => share > 127).length;
		const least = trail ? leastSeen : leastMoved;
		if (countOf(isThing) < least * painted) return false;
		markThing(this.#looks.slice(first), isThing, kind);
		markThing(this.#looks.slice(0, first + 1).reverse(), isThing, kind);
		if (!this.#looks.slice(0, first).every(({ isSure }) => isSure))
			return false;
		const lost = this.#looks.find(({ isSure }) => !isSure);
		const goneSec = (lost ?? last).timeSec - (looks[first] as Look).timeSec;
		if (lost && goneSec < shortest) return false;
		this.#lostSec = lost?.timeSec;
		this.#scene = emptyScene(
			this.#seen,
			this.#looks,
			this.#usual,
			this.isBeing || (kind === undefined && trail) ? 1 : mostHidden,
		);
		return this.#scene !== undefined;
	}

	/** The picture without it. */
	erase(
		picture: ImageBitmap,
		timeSec: number,
		judge: FillingJudge,
	): ImageBitmap {
		const looks = this.#looks;
		const scene = this.#scene;
		const before =
			looks.findLast((look) => look.timeSec <= timeSec + rounding) ?? looks[0];
		const after =
			looks.find((look) => look.timeSec >= timeSec - rounding) ?? before;
		// The looks before and after may lie in two scenes.
		const isCut = this.#cuts.isCut(picture);
		const awaySec = this.#seen.endSec - timeSec;
		this.#isOver ||= awaySec <= 0 || (isCut && awaySec < cutSec);
		if (!scene || !before || !after || this.#isOver) return picture;
		if (!before.isSure || !after.isSure) return picture;
		const isNearer = timeSec - before.timeSec < after.timeSec - timeSec;
		const now = lookNear(isNearer ? before : after, picture, timeSec);
		const thing = this.#thingIn(now, before, after);
		if (!thing.stands.includes(2)) return picture;
		const { canvas, context } = readableCanvas(picture);
		context.drawImage(picture, 0, 0);
		const behind = behindThing(picture, thing, scene);
		judge.look(timeSec, () =>
			isSeen(canvas, { picture: behind, left: 0, top: 0 }),
		);
		context.drawImage(behind, 0, 0);
		picture.close();
		return canvas.transferToImageBitmap();
	}

	/** Marks it in a picture between two looks: arms and wings are quick. */
	#thingIn(now: Look, before: MarkedLook, after: MarkedLook): MarkedLook {
		const isNear = before.stands.map((is, at) =>
			Number(is === 2 || after.stands[at] === 2),
		);
		const { picture, plan } = this.#usual as EmptyScene;
		const area =
			before.area && after.area && aroundBoth(before.area, after.area);
		const stands = standsIn(now, area, picture, plan);
		const belongings = [before, after].flatMap((look) => look.belongings ?? []);
		const look = { ...now, area, belongings, stands, isSure: false };
		markThing([look], isNear, this.#kind);
		look.stands = stands.map((is, at) => (isNear[at] ? 2 : is));
		return look;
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

/** Wherever in the scene the thing was. */
function pathOf(
	looks: readonly Look[],
	areas: readonly (Area | undefined)[],
	plan: ScenePlan,
): Uint8Array {
	const { context } = readableCanvas(plan);
	for (const [at, look] of looks.entries()) {
		const { left, top, width, height } = areas[at] ?? noArea;
		context.setTransform(ontoPlan(look, look.move, plan));
		context.fillRect(
			left * look.width,
			top * look.height,
			width * look.width,
			height * look.height,
		);
	}
	const { data } = context.getImageData(0, 0, plan.width, plan.height);
	return Uint8Array.from({ length: data.length / 4 }, (_, at) =>
		Number(data[at * 4 + 3] !== 0),
	);
}

const noArea: Area = { left: 0, top: 0, width: 0, height: 0 };

/** What a picture shows that was taken near a look. */
function lookNear(near: Look, picture: ImageBitmap, timeSec: number): Look {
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
