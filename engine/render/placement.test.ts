import { expect, test } from "vitest";
import { evenSide } from "../protocol/evenSide.ts";
import { transformPoint } from "./matrix.ts";
import {
	placeClip,
	placeOverlay,
	sourceArea,
	wholePicture,
} from "./placement.ts";

const canvas = { width: 1600, height: 900 };

/** The top left and the bottom right corner of a placed picture, in canvas pixels. */
function cornersOf(place: readonly number[]): number[] {
	return [[0, 1] as const, [1, 0] as const].flatMap((corner) => {
		const [x, y] = transformPoint(place, corner);
		return [((x + 1) / 2) * canvas.width, ((1 - y) / 2) * canvas.height].map(
			(value) => Math.round(value * 1000) / 1000 + 0,
		);
	});
}

const still = {
	positionX: 0,
	positionY: 0,
	scale: 1,
	rotation: 0,
	mirrored: false,
};
const quarter = Math.PI / 2;

test.each([
	["is fitted inside", {}, [350, 0, 1250, 900]],
	[
		"moves by parts of the canvas from its centre",
		{ positionX: 0.25, positionY: -0.1 },
		[750, -90, 1650, 810],
	],
	["grows about its centre", { scale: 2 }, [-100, -450, 1700, 1350]],
	["is mirrored in place", { mirrored: true }, [1250, 0, 350, 900]],
	["turns clockwise", { rotation: quarter, scale: 0.5 }, [1025, 225, 575, 675]],
	["is fitted by its cropped shape", { cropLeft: 0.5 }, [575, 0, 1025, 900]],
	[
		"turns after it is mirrored",
		{ mirrored: true, rotation: quarter, scale: 0.5 },
		[1025, 675, 575, 225],
	],
])("a clip %s", (_, change, corners) => {
	const place = placeClip(
		{ width: 500, height: 500 },
		{ ...still, ...wholePicture, ...change },
		canvas,
	);
	expect(cornersOf(place)).toEqual(corners);
});

test.each([
	[1080, 1920],
	[4032, 2268],
	[6000, 4000],
	[2704, 1520],
	[3024, 4032],
	[4000, 1800],
	[1179, 2556],
	[2316, 3088],
	[1366, 768],
	[5184, 3456],
])("a photo of %i × %i covers its film to all four edges", (width, height) => {
	for (const short of [480, 720, 1080, 1440]) {
		const scale = short / Math.min(width, height);
		const film = {
			width: evenSide(width * scale, Math.floor),
			height: evenSide(height * scale, Math.floor),
		};
		const place = placeClip(
			{ width, height },
			{ ...still, ...wholePicture },
			film,
		);
		const [left = 0, top = 0] = transformPoint(place, [0, 1]);
		const [right = 0, bottom = 0] = transformPoint(place, [1, 0]);
		expect(Math.max(left, bottom)).toBeLessThan(-1 + 1e-9);
		expect(Math.min(right, top)).toBeGreaterThan(1 - 1e-9);
	}
});

test.each([
	[
		"stands in its box from the top left",
		{ width: 800, height: 450 },
		0,
		[160, 180, 960, 630],
	],
	[
		"turns about its box's centre",
		{ width: 800, height: 450 },
		2 * quarter,
		[960, 630, 160, 180],
	],
	["keeps its shape", { width: 450, height: 450 }, 0, [335, 180, 785, 630]],
])("an overlay %s", (_, picture, rotation, corners) => {
	const box = { posX: 0.1, posY: 0.2, sizeW: 0.5, sizeH: 0.5, rotation };
	expect(cornersOf(placeOverlay(picture, wholePicture, box, canvas))).toEqual(
		corners,
	);
});

test.each([
	[0, false, [0, 0]],
	[90, false, [0, 1]],
	[180, false, [1, 1]],
	[270, false, [1, 0]],
	[0, true, [1, 0]],
	[90, true, [0, 0]],
])(
	"the top left corner of a picture stored %i° turned, mirrored: %s",
	(rotation, flipped, stored) => {
		const [x, y] = transformPoint(
			sourceArea(wholePicture, rotation, flipped),
			[0, 1],
		);
		expect([x, y].map((value) => Math.round(value) + 0)).toEqual(stored);
	},
);
