import type { DBSchema } from "idb";
import { expect, test } from "vitest";
import { type DatabaseStep, openDatabase } from "./database.ts";

interface Tables extends DBSchema {
	notes: { key: string; value: { text: string } };
	marks: { key: string; value: number };
}

test("what an earlier version has stored is there in the next one, in its new form", async () => {
	const steps: DatabaseStep<Tables>[] = [
		(database) => void database.createObjectStore("notes"),
	];
	const open = () => openDatabase<Tables>("steps", steps, () => {});
	const before = await open();
	await before.put("notes", "Hello" as never, "a");
	before.close();

	steps.push(
		(database) => void database.createObjectStore("marks"),
		async (_, change) => {
			const notes = change.objectStore("notes");
			for (const key of await notes.getAllKeys()) {
				const text = (await notes.get(key)) as unknown as string;
				await notes.put({ text }, key);
			}
		},
	);
	for (const _ of ["changed", "opened once more"]) {
		const after = await open();
		expect(await after.get("notes", "a")).toEqual({ text: "Hello" });
		await after.put("marks", 1, "a");
		after.close();
	}
});
