import type { DBSchema } from "idb";
import type { PhotoEdit } from "../../../engine/photo/photoEdit.ts";
import { NoteDatabase } from "./noteDatabase.ts";

/*
 * The steps of photos are pictures, which take seconds to be made, and much room. What each step
 * does is noted here, so that its picture can be drawn, also once more; and with each change which
 * step is shown.
 */
interface Tables extends DBSchema {
	steps: { key: [folder: string, number: number]; value: StoredNote };
	shown: { key: string; value: ShownStep };
}

interface ShownStep {
	number: number;
	/** Since when; milliseconds since 1970. */
	since: number;
}

type StoredNote = NotedStep & { folder: string };

interface NotedStep {
	number: number;
	/** Tells it from others that had its number before. */
	made: number;
	/** The name of the tool that made it. */
	tool?: string;
	edit: StepEdit;
	/** Its picture was there once: it is only drawn again for whoever needs it. */
	isDrawn?: boolean;
}

/** What a step does to the picture of the one before it. */
export interface StepEdit extends PhotoEdit {
	/** The number of another step whose picture it is made of instead. */
	after?: number;
	/** What is done to the photo then, one after the other. */
	followedBy?: readonly PhotoEdit[];
}

const notes = new NoteDatabase<Tables>("klipora-photo-edits", [
	(created) => {
		created.createObjectStore("steps", { keyPath: ["folder", "number"] });
		created.createObjectStore("shown");
	},
]);

const stepsOf = (folder: string, after = 0) =>
	IDBKeyRange.bound([folder, after], [folder, Number.MAX_VALUE], true);

interface NotedSteps {
	/** In their order. */
	steps: NotedStep[];
	/** Undefined for photos without edits. */
	shown?: ShownStep;
}

/** From then on, notes are taken at once. */
export async function readNotedSteps(folder: string): Promise<NotedSteps> {
	const transaction = (await notes.open()).transaction(["steps", "shown"]);
	const [steps, shown] = await Promise.all([
		transaction.objectStore("steps").getAll(stepsOf(folder)),
		transaction.objectStore("shown").get(folder),
	]);
	return { steps, shown };
}

/** Which step is shown; nothing for photos without edits. */
export async function readShownStep(
	folder: string,
): Promise<ShownStep | undefined> {
	return (await notes.open()).get("shown", folder);
}

interface StepChange {
	/** The step that is shown from now on. */
	shown: number;
	steps?: readonly NotedStep[];
	/** Whatever came after this one is gone. */
	last?: number;
}

/** Resolves when the change would survive the end of the browser. */
export async function noteSteps(
	folder: string,
	{ shown, steps = [], last }: StepChange,
): Promise<void> {
	const transaction = (notes.opened ?? (await notes.open())).transaction(
		["steps", "shown"],
		"readwrite",
		{ durability: "relaxed" },
	);
	const table = transaction.objectStore("steps");
	const writes: Promise<unknown>[] = [
		transaction
			.objectStore("shown")
			.put({ number: shown, since: Date.now() }, folder),
		...steps.map((step) => table.put({ ...step, folder })),
	];
	if (last !== undefined) writes.push(table.delete(stepsOf(folder, last)));
	transaction.commit();
	await Promise.all([...writes, transaction.done]);
}

/** The picture of a step is there by now, unless another one has its number. */
export async function noteDrawnStep(
	folder: string,
	{ number, made }: Pick<NotedStep, "number" | "made">,
): Promise<void> {
	const { store, done } = (await notes.open()).transaction(
		"steps",
		"readwrite",
	);
	const note = await store.get([folder, number]);
	await Promise.all([
		note?.made === made && store.put({ ...note, isDrawn: true }),
		done,
	]);
}

/** Resolves when the device itself has all notes: whatever they can draw may go then. */
export async function secureNotes(folder: string): Promise<void> {
	const { store, done } = (await notes.open()).transaction(
		"shown",
		"readwrite",
		{ durability: "strict" },
	);
	const shown = await store.get(folder);
	await Promise.all([shown && store.put(shown, folder), done]);
}

/** For a project that is gone. */
export async function forgetNotedSteps(folder: string): Promise<void> {
	const transaction = (await notes.open()).transaction(
		["steps", "shown"],
		"readwrite",
	);
	await Promise.all([
		transaction.objectStore("steps").delete(stepsOf(folder)),
		transaction.objectStore("shown").delete(folder),
		transaction.done,
	]);
}
