import "../../../../test/twoCores.ts";
import { afterEach, beforeAll, expect, test, vi } from "vitest";
import { coversAll } from "../../../../engine/mask/maskPicture.ts";
import portrait from "../../../../engine/models/fixtures/astronaut.jpg?url";
import { appStrings } from "../../../l10n/appStrings.ts";
import { loadLocalFiles } from "../../../platform/files/localFiles.ts";
import { createPhotoProject } from "../session/createPhotoProject.testing.ts";
import { PhotoSession } from "../session/photoSession.ts";
import { cut } from "../tools/cut.tsx";
import { Subject } from "./subject.ts";

let session: PhotoSession | undefined;

beforeAll(() => loadLocalFiles());

afterEach(() => session?.close());

/** A photo that shows somebody so many times in each direction. */
async function photoOf(times: number): Promise<File> {
	const photo = await createImageBitmap(await (await fetch(portrait)).blob());
	const canvas = new OffscreenCanvas(600, 600);
	const side = 600 / times;
	for (let tile = 0; tile < times ** 2; tile++)
		canvas
			.getContext("2d")
			?.drawImage(
				photo,
				(tile % times) * side,
				Math.floor(tile / times) * side,
				side,
				side,
			);
	return new File([await canvas.convertToBlob()], "photo.png");
}

test.each([
	["shows what is sure at once", 1, undefined],
	["lets people complete what is in doubt", 3, appStrings.checkSelection],
])("%s", async (_name, times, reason) => {
	session = await PhotoSession.open(
		await createPhotoProject(await photoOf(times)),
	);
	session.toolbox.toggle(cut);
	const subject = new Subject(session, (mask) => ({ kind: "cut", mask }), {
		isSeenAlone: true,
	});
	await subject.find("Cutout");
	expect(subject.mask.isEmpty.value).toBe(false);
	expect(subject.isSelecting.value).toBe(reason !== undefined);
	expect(session.toolbox.refusal.value).toBe(reason);
	subject.end();

	// The next tool has it without another look.
	const look = vi.spyOn(session, "picture");
	const again = new Subject(session, (mask) => ({ kind: "cut", mask }), {
		standsOut: true,
	});
	await again.find("Blur");
	expect(again.mask.isEmpty.value).toBe(false);
	expect(look).not.toHaveBeenCalled();
	again.end();
});

test("light of the sky falls on all that stands under it", async () => {
	const canvas = new OffscreenCanvas(600, 600);
	const context = canvas.getContext("2d") as OffscreenCanvasRenderingContext2D;
	context.fillStyle = "#3a80e0";
	context.fillRect(0, 0, 600, 400);
	context.fillStyle = "#608040";
	context.fillRect(0, 400, 600, 200);
	context.fillStyle = "#d02818";
	context.arc(300, 340, 130, 0, 2 * Math.PI);
	context.fill();
	const photo = new File([await canvas.convertToBlob()], "ball.png");
	session = await PhotoSession.open(await createPhotoProject(photo));
	session.toolbox.toggle(cut);
	const subject = new Subject(session, () => undefined, { takesAll: true });
	await subject.find("Light");
	expect(coversAll(subject.mask.canvas)).toBe(true);
	subject.end();
});
