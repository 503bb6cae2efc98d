import { readMask } from "../../mask/maskPicture.ts";
import { grown } from "../../mask/parts/areas.ts";
import { boundsOf } from "../../mask/parts/boundsOf.ts";
import { readableCanvas } from "../../media/readableCanvas.ts";
import { isBeing } from "../../models/answers/beings.ts";
import { person } from "../../models/answers/findThings.ts";
import { CutFinder } from "../../models/pictures/cutFinder.ts";
import type { Area } from "../../render/placement.ts";
import { ComingPeople } from "../follow/comingPeople.ts";
import { type SeenThing, trailOf } from "../follow/thingTrail.ts";
import type { FillingJudge } from "../judge/fillingJudge.ts";
import { isHoleSeen } from "../judge/isHoleSeen.ts";
import { aroundBoth, belongings } from "./belongings.ts";
import { behindThing, type EmptyScene, emptyScene } from "./emptyScene.ts";
import {
	countOf,
	limbsShare,
	type MarkedLook,
	markThing,
} from "./markThing.ts";
import { type Look, lookNear, SeenScene } from "./seenScene.ts";
import { trailByLook } from "./trailByLook.ts";
import { unlikeScene } from "./unlikeScene.ts";
import { usualWithout } from "./usualWithout.ts";

/** A larger scene, by a picture's size, has no room in a phone's memory. */
const largestScene = 8;
/** So much of what was marked differs from the scene without the thing. */
const leastSeenShare = 0.15;
/** Without a trail it is a part of that scene while it stands still: then more has to differ. */
const leastMovedShare = 0.5;
/** What only stands there hides more of its ground, and is followed by its own look (see `ThingFollower`). */
const mostHiddenShare = 0.4;
/** When it can be told from others for so many seconds, it is gone until then. */
const shortestSec = 1;
/** A cut is no longer before the first look at what it leads to. */
const cutSec = 1;
/** Times of a film are rounded when they are stored. */
const roundingSec = 0.001;

interface Start {
	/** Which of the looks shows the thing as it was marked. */
	look: number;
	/** How much of each of its pixels is marked. */
	covered: Uint8Array;
	area: Area;
}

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
	#kind: number | undefined;
	/** Where things are in each look that go with somebody. */
	#belongings: Area[][] = [];
	#lostSec: number | undefined;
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
		const start = this.#startOf(mask, picture);
		if (!start) return false;
		const trail = this.#trailFrom(start, mask);
		const areas = this.#seen.looks.map((_, at) => {
			const area = trail?.[at];
			return area && grown(area, limbsShare);
		});
		this.#usual = usualWithout(areas, this.#seen);
		this.#looks = this.#looksWith(areas, this.#usual);
		if (!this.#follow(start, trail ? leastSeenShare : leastMovedShare))
			return false;
		const goesItsWay = this.isBeing || (this.#kind === undefined && trail);
		this.#scene = emptyScene(
			this.#seen,
			this.#looks,
			this.#usual,
			goesItsWay ? 1 : mostHiddenShare,
		);
		return this.#scene !== undefined;
	}

	/** Where it was marked; nothing when too little or too much of its scene was seen. */
	#startOf(mask: OffscreenCanvas, picture: ImageBitmap): Start | undefined {
		const { looks, size } = this.#seen;
		if (looks.length < 3) return undefined;
		const { width, height } = size;
		const scene = this.#seen.area();
		if (scene.width * scene.height > (largestScene * width) / height)
			return undefined;
		const look = this.#seen.lookAt(picture);
		if (look === undefined) return undefined;
		const covered = readMask(mask, size).alpha;
		const shares = Float32Array.from(covered, (share) => share / 255);
		const marked = boundsOf({ width, height, shares });
		if (!marked) return undefined;
		const area = {
			left: marked.left / width,
			top: marked.top / height,
			width: marked.width / width,
			height: marked.height / height,
		};
		return { look, covered, area };
	}

	/** Where it is in each look, as far as it is known; nothing when it only stands there. */
	#trailFrom(
		{ look, area }: Start,
		mask: OffscreenCanvas,
	): (Area | undefined)[] | undefined {
		const { looks } = this.#seen;
		const things = looks.map(({ things }) => things);
		const { kind, trail } = trailOf(things, look, area);
		this.#kind = kind;
		if (kind === undefined) return trailByLook(looks, look, mask, area);
		if (kind === person) this.#coming = new ComingPeople(looks, look, area);
		if (this.isBeing) this.#belongings = belongings(things, trail);
		return trail;
	}

	/** What stands in each look that isn't a part of the usual scene. */
	#looksWith(
		areas: readonly (Area | undefined)[],
		usual: EmptyScene,
	): MarkedLook[] {
		return this.#seen.looks.map((look, at) => ({
			...look,
			area: this.#kind === undefined ? undefined : areas[at],
			belongings: this.#belongings[at] ?? [],
			stands: unlikeScene(look, areas[at], usual),
			isSure: false,
		}));
	}

	/** Marks it in the looks from where it was marked; false when it can't be told from others for long. */
	#follow({ look, covered }: Start, leastShare: number): boolean {
		const looks = this.#looks;
		const first = looks[look] as MarkedLook;
		// Whoever paints over a thing takes some of its ground along.
		const isThing = first.stands.map((is, at) =>
			Number(is && (covered[at] as number) > 127),
		);
		const painted = covered.filter((share) => share > 127).length;
		if (countOf(isThing) < leastShare * painted) return false;
		markThing(looks.slice(look), isThing, this.#kind);
		markThing(looks.slice(0, look + 1).reverse(), isThing, this.#kind);
		if (!looks.slice(0, look).every(({ isSure }) => isSure)) return false;
		const lost = looks.find(({ isSure }) => !isSure);
		if (lost && lost.timeSec - first.timeSec < shortestSec) return false;
		this.#lostSec = lost?.timeSec;
		return true;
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
			looks.findLast((look) => look.timeSec <= timeSec + roundingSec) ??
			looks[0];
		const after =
			looks.find((look) => look.timeSec >= timeSec - roundingSec) ?? before;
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
			isHoleSeen(canvas, { picture: behind, left: 0, top: 0 }),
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
		const usual = this.#usual as EmptyScene;
		const area =
			before.area && after.area && aroundBoth(before.area, after.area);
		const stands = unlikeScene(now, area, usual);
		const belongings = [before, after].flatMap((look) => look.belongings ?? []);
		const look = { ...now, area, belongings, stands, isSure: false };
		markThing([look], isNear, this.#kind);
		look.stands = stands.map((is, at) => (isNear[at] ? 2 : is));
		return look;
	}
}
