/*
 * Checks on masks of a single pixel how what stands out and what looks like people are weighed
 * together, with and without a face.
 */
import { expect, test } from "vitest";
import { withPeople } from "./withPeople.ts";

const place = (share: number) => ({
	width: 1,
	height: 1,
	shares: Float32Array.of(share),
});

// Without a face, a low likeness to people takes nothing away, so the thing at 0.7 stays, and a
// high one adds only a limited amount.
test.each<[string, { stands: number; person: number; face: boolean }, boolean]>(
	[
		["somebody overlooked", { stands: 0, person: 1, face: true }, true],
		["a flag behind people", { stands: 0.98, person: 0, face: true }, false],
		["what people hold", { stands: 1, person: 0, face: true }, true],
		["a table", { stands: 0.01, person: 0.8, face: true }, false],
		["an animal's tail", { stands: 0.2, person: 0.95, face: false }, true],
		["leaves around it", { stands: 0, person: 0.95, face: false }, false],
		["a thing", { stands: 0.7, person: 0, face: false }, true],
	],
)("knows whether %s belongs to the subject", (_, seen, belongs) => {
	const { shares } = withPeople(
		place(seen.stands),
		place(seen.person),
		seen.face,
	);
	expect((shares[0] as number) > 0.5).toBe(belongs);
});
