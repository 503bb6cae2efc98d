import type { Size } from "../../render/placement.ts";
import { back, joined, type Move, noMove } from "../../steady/cameraMove.ts";
import type { ErasureReport } from "../judge/erasureReport.ts";
import { SceneFollower } from "./sceneFollower.ts";
import { type Finding, ThingFollower } from "./thingFollower.ts";

/** By how much a thing may differ from its look, of 255 levels (see `ThingFollower`). */
const differenceLevels = {
	/** Before anything is known of it. */
	first: 10,
	/** What differs by more is something else. */
	most: 30,
	/** Something stands before it when it suddenly differs by so much more than before. */
	mostGrowth: 1.3,
	slack: 6,
	/** So much of each difference is usual from then on. */
	adaptedShare: 0.2,
};
/** Where it differs so much less than beside, that is it, whatever goes on behind it. */
const standsOutShare = 0.45;
/** What fits so much better where the scene has gone is a part of that. */
const goesAlongShare = 0.5;
/** So far from where it is expected it is looked for, by the picture's height … */
const searchedShare = 0.035;
/** … and so far while it can't be seen. */
const searchedHiddenShare = 0.004;
/** What moves by less, by the picture's height, stands still. */
const standsStillShare = 0.008;

export const isStill = ({ x, y }: Move) => Math.hypot(x, y) < standsStillShare;

/** Finds a thing again in each picture of a film: by its own look, and by where its scene has gone. */
export class FollowedThing {
	readonly #thing: ThingFollower;
	readonly #scene: SceneFollower;
	#sceneBefore?: Move;
	/** How much it mostly differs from its look where it is found. */
	#usual = differenceLevels.first;
	/** Where it may be if it isn't found. */
	#expected: readonly (Move | undefined)[] = [];
	/** Where it was last. */
	last: Move | undefined;

	/** `mask` covers it in `picture`. */
	constructor(picture: ImageBitmap & Size, mask: OffscreenCanvas) {
		this.#thing = new ThingFollower(picture, mask);
		this.#scene = new SceneFollower(picture);
	}

	/** Looks at the next picture. Gives where the scene is by now; nothing once another has begun. */
	see(picture: ImageBitmap): Move | undefined {
		this.#thing.see(picture);
		return this.#scene.follow(picture);
	}

	/** Whether it is a part of the scene rather than of the screen. */
	goesAlong(scene: Move): boolean {
		const [along, still] = [scene, noMove].map((move) =>
			this.#thing.differenceAt(move),
		);
		return (along ?? Number.POSITIVE_INFINITY) < goesAlongShare * (still ?? 0);
	}

	/** Where it looks like itself in the picture that was seen. */
	find(scene: Move | undefined): Finding | undefined {
		const [before, last] = [this.#sceneBefore, this.last];
		const step = scene && before && joined(back(before), scene);
		if (scene) this.#sceneBefore = scene;
		this.#expected = [last, last && step && joined(last, step)];
		const places = [noMove, scene, ...this.#expected];
		const found = this.#thing.findAmong(places, searchedShare);
		return found && this.#isLikeIt(found) ? found : undefined;
	}

	/** Gives where it is, also while something passes before it; nothing when it isn't there. */
	goOn(
		found: Finding | undefined,
		scene: Move | undefined,
		report: ErasureReport,
		timeSec: number,
	): Move | undefined {
		if (found) {
			this.#usual +=
				differenceLevels.adaptedShare * (found.difference - this.#usual);
			this.#thing.learn(found.move);
			this.last = found.move;
			report.note(true, timeSec);
			return this.last;
		}
		// Another scene has begun, or something passes before it.
		this.last =
			scene && this.#thing.findAmong(this.#expected, searchedHiddenShare)?.move;
		if (scene && (this.last || !report.erased)) report.note(false, timeSec);
		else report.noteGone();
		return this.last;
	}

	#isLikeIt({ move, difference }: Finding): boolean {
		const { most, mostGrowth, slack } = differenceLevels;
		return (
			difference < Math.min(most, mostGrowth * this.#usual + slack) ||
			difference < standsOutShare * this.#thing.differenceAround(move)
		);
	}
}
