import { fillHole } from "../hole/fillHole.ts";
import type { Found } from "../hole/matches.ts";
import type { Raster } from "../raster.ts";
import type { HoledPart } from "./holedPart.ts";
import { keepToOwnGround } from "./ownGround.ts";
import { plainGround } from "./plainGround.ts";

interface Ground {
	/** The hole was filled with the one colour that lies all around it. */
	isPlain: boolean;
	/** Where all else came from. */
	found?: Found | undefined;
}

/** Fills the place of a thing with the ground that it stood on. `around` is what was read there. */
export function fillGround(around: Raster, part: HoledPart): Ground {
	const color = plainGround(around, part.surelyMissing);
	if (color) {
		for (const [at, is] of part.missing.entries())
			if (is === 1) around.data.set(color, at * 4);
		return { isPlain: true };
	}
	const hole = part.missing.slice();
	keepToOwnGround(around, hole);
	return {
		isPlain: false,
		found: hole.includes(1) ? fillHole(around, hole) : undefined,
	};
}
