/*
 * Checks that `inOwnFrame` runs three waiting acts in one frame at rest, but one per frame while
 * scroll events arrive.
 */
import { expect, test } from "vitest";
import { inOwnFrame } from "./inOwnFrame.ts";

const nextFrame = () => new Promise(requestAnimationFrame);

test("while something is scrolled, each frame gets one thing to do", async () => {
	const done: string[] = [];
	const add = (name: string) => inOwnFrame(() => done.push(name));
	for (const name of ["a", "b", "c"]) add(name);
	await nextFrame();
	expect(done.splice(0)).toEqual(["a", "b", "c"]);

	add("a");
	const callOff = add("b");
	for (const name of ["c", "d"]) add(name);
	// What is called off uses up no frame: "c" comes right after "a".
	callOff();
	for (const name of ["a", "c", "d"]) {
		dispatchEvent(new Event("scroll"));
		await nextFrame();
		expect(done.splice(0)).toEqual([name]);
	}
});
