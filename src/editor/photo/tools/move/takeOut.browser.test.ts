import { beforeAll, expect, test } from "vitest";
import { loadLocalFiles } from "../../../../platform/files/localFiles.ts";
import { Mask } from "../../../mask/mask.ts";
import { TappedThings } from "../../../mask/tappedThings.ts";
import { lookAtPhoto } from "../../mask/lookAtPhoto.ts";
import { createPhotoProject } from "../../session/createPhotoProject.testing.ts";
import { PhotoSession } from "../../session/photoSession.ts";
import { move } from "./move.tsx";
import { takeOut } from "./takeOut.ts";

beforeAll(loadLocalFiles);

/** Takes the middle out of a photo. */
async function takeMiddle(colorAt: (x: number, y: number) => string) {
	const canvas = new OffscreenCanvas(600, 400);
	const context = canvas.getContext("2d") as OffscreenCanvasRenderingContext2D;
	for (let y = 0; y < 400; y += 10)
		for (let x = 0; x < 600; x += 10) {
			context.fillStyle = colorAt(x, y);
			context.fillRect(x, y, 10, 10);
		}
	const photo = new File([await canvas.convertToBlob()], "a.png");
	const session = await PhotoSession.open(await createPhotoProject(photo));
	session.toolbox.toggle(move);
	const mask = new Mask(session.size.value);
	mask.begin("brush", { x: 0.5, y: 0.5 }, 0.3);
	mask.end();
	const taps = new TappedThings(mask, lookAtPhoto(session));
	const taking = takeOut(session, mask, taps);
	return { taking, mask };
}

test("takes a thing off a wall", async () => {
	const { taking, mask } = await takeMiddle((x) => `rgb(90 120 ${x / 4})`);
	const thing = await taking;
	expect(thing?.middle.x).toBeCloseTo(0.5, 1);
	expect(thing?.isDoubtful).toBe(false);
	expect(mask.isEmpty.value).toBe(false);
});

test("knows where people may see that a thing is gone", async () => {
	const { taking } = await takeMiddle(
		(x, y) => `hsl(${(x * 0.6) % 360} 90% ${20 + ((x * y) % 60)}%)`,
	);
	expect((await taking)?.isDoubtful).toBe(true);
});
