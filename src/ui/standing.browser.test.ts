import { expect, test } from "vitest";
import { drawStanding, frameOnScreen } from "./standing.ts";

const standings = [0, 1, 2, 3].flatMap((turns) =>
	[false, true].map((isMirrored) => ({ turns, isMirrored })),
);

test.each(standings)(
	"fingers find places, and pictures are drawn, as they are seen: %o",
	({ turns, isMirrored }) => {
		document.body.innerHTML = `<div data-turns="${turns}" data-mirrored="${isMirrored}" style="position:fixed;left:150px;top:150px;width:200px;height:100px;rotate:${90 * turns}deg;scale:${isMirrored ? -1 : 1} 1"><div id="picture" style="position:absolute;inset:0 0 50% 0"><i style="position:absolute;left:80%;top:10%"></i></div></div>`;
		const picture = document.getElementById("picture") as HTMLElement;
		const mark = document.querySelector("i")?.getBoundingClientRect();
		if (!mark) throw new Error("Nothing is marked.");
		const finger = { clientX: mark.x, clientY: mark.y };
		const frame = frameOnScreen(picture);
		expect(frame).toMatchObject({ width: 200, height: 50 });
		const place = frame.placeOf(finger);
		expect([place.x, place.y]).toEqual([
			expect.closeTo(0.8),
			expect.closeTo(0.1),
		]);
		const middle = picture.getBoundingClientRect();
		const way = frame.wayOf(
			finger.clientX - (middle.left + middle.width / 2),
			finger.clientY - (middle.top + middle.height / 2),
		);
		expect([way.x, way.y]).toEqual([expect.closeTo(0.3), expect.closeTo(-0.4)]);

		const source = new OffscreenCanvas(200, 50);
		source.getContext("2d")?.fillRect(155, 0, 10, 10);
		const drawn = new OffscreenCanvas(200, 200).getContext("2d");
		if (!drawn) throw new Error("There is no canvas.");
		drawStanding(drawn, source, frame.standing, {
			...{ left: 0, top: 0, width: 200, height: 50 },
		});
		const { data } = drawn.getImageData(
			finger.clientX - frame.left,
			finger.clientY - frame.top,
			1,
			1,
		);
		expect(data[3]).toBe(255);
	},
);
