import { editOf } from "../../../../engine/photo/editNote.ts";
import type { PhotoEdit } from "../../../../engine/photo/photoEdit.ts";
import {
	deleteLocalFile,
	localFileExists,
	openLocalFile,
	writeLocalFile,
} from "../../../platform/files/localFiles.ts";
import { logError } from "../../../platform/log/appLog.ts";
import { type Feature, features } from "../../../project/feature.ts";

/** What can be found out about a photo; steps store their positions. */
const analyses = [
	"facePoints",
	"faceSegmentation",
	"bodyPoints",
	"imageSegmentation",
] as const;

export type Analysis = (typeof analyses)[number];

/** A photo as it was after an edit. Its picture lies in the project under its number. */
export interface EditStep {
	readonly number: number;
	/** The tool that made it. */
	readonly appState?: Feature;
	/** What is known of its picture already. */
	readonly analyzed: readonly Analysis[];
	/** Its picture has another size or shape than the one before. */
	readonly distorted: boolean;
}

export const firstStep: EditStep = {
	number: 0,
	analyzed: [],
	distorted: true,
};

const procFolder = (projectFolder: string) => `${projectFolder}proc/`;

export const layerImagePath = (projectFolder: string, number: number) =>
	`${procFolder(projectFolder)}${number}.png`;

export const stepConfPath = (projectFolder: string, number: number) =>
	`${procFolder(projectFolder)}${number}_conf.json`;

/** What a step does, as long as its picture is not there yet. */
export const stepNotePath = (projectFolder: string, number: number) =>
	`${procFolder(projectFolder)}${number}_edit.json`;

/** Tells which of the steps is shown; the last one when it is missing. */
const currentPath = (projectFolder: string) =>
	`${procFolder(projectFolder)}current.json`;

export interface StoredSteps {
	steps: EditStep[];
	/** The one that was shown last. */
	current: number;
	/** What the last ones do: the app was closed before their pictures were stored. */
	unstored: Map<number, PhotoEdit>;
}

export async function readSteps(projectFolder: string): Promise<StoredSteps> {
	const unstored = new Map<number, PhotoEdit>();
	const steps = [firstStep];
	for (let number = 1; ; number++) {
		const note = await readText(stepNotePath(projectFolder, number));
		// Behind a step that waits, pictures are left from edits that were taken back.
		const isStored =
			!unstored.size && localFileExists(layerImagePath(projectFolder, number));
		if (note) unstored.set(number, editOf(note));
		else if (!isStored) break;
		steps.push(await readStep(projectFolder, number));
	}
	const last = steps.length - 1;
	const stored = Number(await readJson(currentPath(projectFolder)));
	const current = stored >= 0 && stored < last ? stored : last;
	return { steps, current, unstored };
}

async function readStep(
	projectFolder: string,
	number: number,
): Promise<EditStep> {
	const { appState, distorted, analyzed } = ((await readJson(
		stepConfPath(projectFolder, number),
	)) ?? {}) as Record<string, unknown>;
	return {
		number,
		appState: features[Number(appState)],
		analyzed: Array.isArray(analyzed)
			? analyzed.flatMap((at) => analyses[Number(at)] ?? [])
			: [],
		distorted: distorted === true,
	};
}

async function readText(path: string): Promise<string | undefined> {
	if (!localFileExists(path)) return undefined;
	return (await openLocalFile(path)).text();
}

async function readJson(path: string): Promise<unknown> {
	try {
		return JSON.parse((await readText(path)) ?? "null") ?? undefined;
	} catch (error) {
		logError(`${path} can't be read`, error);
		return undefined;
	}
}

export async function writeStepConf(
	projectFolder: string,
	{ number, appState, distorted, analyzed }: EditStep,
): Promise<void> {
	await writeLocalFile(
		stepConfPath(projectFolder, number),
		JSON.stringify({
			appState: appState ? features.indexOf(appState) : -1,
			distorted,
			analyzed: analyzed.map((analysis) => analyses.indexOf(analysis)),
		}),
	);
}

export async function writeCurrentStep(
	projectFolder: string,
	number: number,
): Promise<void> {
	await writeLocalFile(currentPath(projectFolder), `${number}`);
}

/** Deletes files in this order, as far as they are there. */
export async function deleteFiles(paths: readonly string[]): Promise<void> {
	for (const path of paths)
		if (localFileExists(path)) await deleteLocalFile(path);
}
