import type { Steadying } from "../../../engine/steady/steadyViews.ts";
import { readStored } from "../../platform/files/readStored.ts";
import { asMap, maps, numbersOf, required } from "../storedFields.ts";

/** What is shown of a shaky video so that it stands still lies beside it. */
export function steadyingPathOf(videoPath: string): string {
	return videoPath.replace(/[^/]*$/, "steady.json");
}

/** None for videos that are shown as they were filmed, as long as theirs is damaged, too. */
export async function loadSteadying(
	videoPath: string,
): Promise<Steadying | undefined> {
	return readStored(steadyingPathOf(videoPath), steadyingOf);
}

function steadyingOf(stored: unknown): Steadying {
	const map = asMap(stored);
	const number = (key: string) => required(map, key, "number");
	const steadying = {
		aspect: number("aspect"),
		strength: number("strength"),
		times: numbersOf(map.times),
		moves: maps(map, "moves").map((move) => {
			const part = (key: string) => required(move, key, "number");
			return { a: part("a"), b: part("b"), x: part("x"), y: part("y") };
		}),
	};
	if (
		steadying.aspect <= 0 ||
		steadying.times.length !== steadying.moves.length
	)
		throw new TypeError("Nothing can be steadied by this");
	return steadying;
}
