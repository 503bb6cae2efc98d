import { expect, test } from "vitest";
import { sizeAfter } from "../../../engine/photo/photoEdit.ts";
import { withRoom } from "../photo/serverJobs/resultEdit.ts";
import { areaIn, frameAround, holdsPhoto, wholeRoom } from "./beyondSides.ts";

test.each([
	[{ width: 1200, height: 800 }, 9 / 16],
	[{ width: 1200, height: 800 }, 2],
	[{ width: 801, height: 1203 }, 1],
	[{ width: 3000, height: 4000 }, 3 / 4],
])("%o gets the shape %d around it, and loses nothing", (photo, shape) => {
	const {
		room,
		frame,
		ratio = 0,
	} = frameAround(shape / (photo.width / photo.height));
	expect(holdsPhoto(frame, room)).toBe(true);
	// The frame keeps the shape while it is drawn larger.
	const seen = sizeAfter(photo, withRoom(photo, wholeRoom(room)));
	expect((ratio * seen.width) / seen.height).toBeCloseTo(shape, 2);
	const size = sizeAfter(photo, withRoom(photo, areaIn(frame, room, photo)));
	expect(size.width / size.height).toBeCloseTo(shape, 2);
	expect(Math.min(size.width - photo.width, size.height - photo.height)).toBe(
		0,
	);
	const moved = { ...frame, left: frame.left + 0.2, right: frame.right + 0.2 };
	expect(holdsPhoto(moved, room)).toBe(false);
});

test("a photo keeps its shape with a margin on all sides", () => {
	const photo = { width: 1200, height: 800 };
	const { room, frame } = frameAround(1, 1.5);
	const area = areaIn(frame, room, photo);
	expect(area).toEqual({ left: -0.25, top: -0.25, width: 1.5, height: 1.5 });
});

test("a photo that would get too large for phones keeps its shape", () => {
	const photo = { width: 4000, height: 3000 };
	const area = { left: -0.5, top: 0, width: 2, height: 1 };
	const { width, height } = sizeAfter(photo, withRoom(photo, area));
	expect(width * height).toBeLessThan(4096 ** 2 + 8192);
	expect(width / height).toBeCloseTo(8 / 3, 2);
});
