import { afterEach, beforeEach, expect, it, vi } from "vitest";
import { followInTurns } from "./followInTurns.ts";

beforeEach(() => vi.useFakeTimers({ now: 1000 }));
afterEach(() => vi.useRealTimers());

/** What followed in each frame of a movement. */
function slide(
	follow: ReturnType<typeof followInTurns>,
	followed: string[],
	frames: number,
	frameMs: number,
) {
	return Array.from({ length: frames }, () => {
		vi.advanceTimersByTime(frameMs);
		followed.length = 0;
		follow.moved();
		follow.news();
		return followed.join(" and ");
	});
}

it("brings the picture or the rest in each frame, less of the picture when frames are late, and the last of both", () => {
	const followed: string[] = [];
	const follow = followInTurns({
		picture: () => followed.push("picture"),
		lighter: () => followed.push("rest"),
	});
	const pictures = (frames: string[]) =>
		frames.filter((it) => it === "picture").length;

	const quick = slide(follow, followed, 60, 17);
	expect(new Set(quick)).toEqual(new Set(["picture", "rest"]));
	expect(pictures(quick)).toBe(30);

	slide(follow, followed, 6, 34);
	const slow = slide(follow, followed, 30, 34);
	expect(pictures(slow)).toBeLessThanOrEqual(11);

	slide(follow, followed, 80, 17);
	expect(pictures(slide(follow, followed, 60, 17))).toBe(30);

	follow.news();
	followed.length = 0;
	vi.advanceTimersByTime(200);
	expect(followed.toSorted()).toEqual(["picture"]);

	follow.news();
	follow.stop();
	followed.length = 0;
	vi.advanceTimersByTime(200);
	expect(followed).toEqual([]);
});
