/*
 * Gives `MissingPeople` the same photo again and again with masks made from the people really
 * found in it, and checks its last answer. The masks are whole, cut at the neck, or take turns.
 */
import { expect, test } from "vitest";
import { openStorageFile } from "../../../src/backend/storage/storageFiles.ts";
import { findPeople } from "../answers/findPeople.ts";
import portrait from "../fixtures/astronaut.jpg?url";
import { Models } from "../models.ts";
import { MissingPeople } from "./missingPeople.ts";

test("notices somebody of whom only the head is cut out, or all but that, and who comes and goes", async () => {
	const models = new Models({
		openModelFile: (path) => openStorageFile(path),
		threads: async () => 1,
		goesOn: async () => {},
	});
	const picture = await createImageBitmap(await (await fetch(portrait)).blob());
	const whole = await findPeople(picture, models);
	// Shares are stored row by row from the top, so the first 30 percent are the upper part of the
	// picture.
	const head = {
		...whole,
		shares: whole.shares.map((share, at) =>
			at < whole.shares.length * 0.3 ? share : 0,
		),
	};
	const headless = {
		...whole,
		shares: whole.shares.map((share, at) => share - (head.shares[at] ?? 0)),
	};
	const isMissing = async (masks: readonly (typeof whole)[]) => {
		// Each case starts anew, since the count of pictures, the jumps and the last mask carry
		// over between calls.
		const people = new MissingPeople();
		let isMissing = false;
		for (const mask of masks)
			isMissing = await people.isMissingIn(picture, mask, models);
		return isMissing;
	};
	// People are searched for at the first and the ninth picture, and jumps between them count
	// only at the ninth. Taking turns ends on `whole`, which by itself gives false, so there the
	// jumps decide.
	const often = (...masks: (typeof whole)[]) =>
		Array.from({ length: 9 }, (_, at) => masks[at % masks.length] ?? whole);
	expect(await isMissing(often(whole))).toBe(false);
	expect(await isMissing([head])).toBe(true);
	expect(await isMissing([headless])).toBe(true);
	expect(await isMissing(often(whole, head))).toBe(true);
});
