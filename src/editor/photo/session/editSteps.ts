import type { PhotoTexts } from "../../../../engine/photo/drawTexts.ts";
import type { PhotoEdit } from "../../../../engine/photo/photoEdit.ts";
import {
	deleteLocalFile,
	listLocalFiles,
	localBase,
	localFileExists,
	openLocalFile,
	writeLocalFile,
} from "../../../platform/files/localFiles.ts";
import { logError } from "../../../platform/log/appLog.ts";
import { type Feature, features } from "../../../project/feature.ts";
import { newTime } from "../../../project/folders/projectFolders.ts";
import { readNotedSteps } from "../../../project/history/notedSteps.ts";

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
	/** Tells it from steps that had its number before. */
	readonly made: number;
	/** The tool that made it. */
	readonly appState?: Feature;
	/** What is known of its picture already. */
	readonly analyzed: readonly Analysis[];
	/** Its picture has another size or shape than the one before. */
	readonly distorted: boolean;
	/** The words that it has put on the photo. */
	readonly texts?: PhotoTexts;
}

export const firstStep: EditStep = {
	number: 0,
	made: 0,
	analyzed: [],
	distorted: true,
};

/** A step that an edit has just made. */
export function newStep(
	number: number,
	appState: Feature | undefined,
	{ collage, shape, texts }: PhotoEdit,
	made = newTime(),
): EditStep {
	const distorted = !!(collage || shape);
	return { number, made, appState, analyzed: [], distorted, texts };
}

const procFolder = (projectFolder: string) => `${projectFolder}proc/`;

export const layerImagePath = (projectFolder: string, number: number) =>
	`${procFolder(projectFolder)}${number}.png`;

export const stepConfPath = (projectFolder: string, number: number) =>
	`${procFolder(projectFolder)}${number}_conf.json`;

/** The photo as it was picked; nothing while it is still arriving. */
export const findSource = (projectFolder: string) =>
	listLocalFiles(projectFolder).find((path) =>
		path.startsWith(`${projectFolder}source`),
	);

export function sourcePath(projectFolder: string): string {
	const path = findSource(projectFolder);
	if (!path) throw new Error(`There is no photo in ${projectFolder}`);
	return path;
}

/** A step's picture. The first step is the photo itself, which lies there from the start. */
export function picturePath(projectFolder: string, number: number): string {
	const path = layerImagePath(projectFolder, number);
	return number > 0 || localFileExists(path) ? path : sourcePath(projectFolder);
}

export interface StoredSteps {
	steps: readonly EditStep[];
	/** The one that was shown last. */
	current: number;
	/** What the last ones do: the app was closed before their pictures were stored. */
	unstored: ReadonlyMap<number, PhotoEdit>;
	/** When another step was shown last; milliseconds since 1970. */
	edited?: number;
}

export async function readSteps(projectFolder: string): Promise<StoredSteps> {
	const noted = await readNotedSteps(projectFolder);
	const unstored = new Map<number, PhotoEdit>();
	const firstNoted = noted.steps[0]?.number ?? Number.POSITIVE_INFINITY;
	const steps = [firstStep];
	// Behind a step that waits, pictures are left from edits that were taken back.
	for (
		let number = 1;
		number < firstNoted &&
		localFileExists(layerImagePath(projectFolder, number));
		number++
	)
		steps.push(await readStep(projectFolder, number));
	for (const { number, tool, edit, made } of noted.steps) {
		if (number !== steps.length) break;
		unstored.set(number, edit);
		const appState = features.find((feature) => feature === tool);
		steps.push(newStep(number, appState, edit, made));
	}
	const last = steps.length - 1;
	const { number = last, since: edited } = noted.shown ?? {};
	return { steps, current: Math.min(number, last), unstored, edited };
}

async function readStep(
	projectFolder: string,
	number: number,
): Promise<EditStep> {
	const { appState, distorted, analyzed, made, texts } = ((await readJson(
		stepConfPath(projectFolder, number),
	)) ?? {}) as Record<string, unknown>;
	return {
		number,
		made: Number(made) || number,
		appState: features[Number(appState)],
		analyzed: Array.isArray(analyzed)
			? analyzed.flatMap((at) => analyses[Number(at)] ?? [])
			: [],
		distorted: distorted === true,
		texts: texts as PhotoTexts | undefined,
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
	{ number, appState, distorted, analyzed, made, texts }: EditStep,
): Promise<void> {
	await writeLocalFile(
		stepConfPath(projectFolder, number),
		JSON.stringify({
			appState: appState ? features.indexOf(appState) : -1,
			distorted,
			analyzed: analyzed.map((analysis) => analyses.indexOf(analysis)),
			made,
			texts,
		}),
	);
}

/** Deletes files in this order, as far as they are there. */
export async function deleteFiles(paths: readonly string[]): Promise<void> {
	for (const path of paths)
		if (localFileExists(path)) await deleteLocalFile(path);
}

/** The last picture that is there of the way to a step, and what was done since. */
export function latestPicture(
	projectFolder: string,
	current: number,
	unstored: StoredSteps["unstored"],
): { from: string; edits: PhotoEdit[] } {
	const edits: PhotoEdit[] = [];
	let number = current;
	for (let edit = unstored.get(number); edit; ) {
		edits.unshift(edit);
		edit = unstored.get(--number);
	}
	return { from: localBase + picturePath(projectFolder, number), edits };
}
