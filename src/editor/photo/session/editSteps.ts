import type { PhotoTexts } from "../../../../engine/photo/drawTexts.ts";
import type { PhotoEdit } from "../../../../engine/photo/photoEdit.ts";
import {
	deleteLocalFile,
	listLocalFiles,
	localBase,
	localFileExists,
	writeLocalFile,
} from "../../../platform/files/localFiles.ts";
import { readStored } from "../../../platform/files/readStored.ts";
import { type Feature, features } from "../../../project/feature.ts";
import { newTime } from "../../../project/folders/projectFolders.ts";
import {
	readNotedSteps,
	type StepEdit,
} from "../../../project/history/notedSteps.ts";
import { asMap } from "../../../project/storedFields.ts";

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
	edit: StepEdit,
	made = newTime(),
): EditStep {
	const { texts } = edit;
	const distorted = partsOf(edit).some(
		({ collage, shape }) => collage || shape,
	);
	return { number, made, appState, analyzed: [], distorted, texts };
}

/** All that a step does, one after the other. */
export const partsOf = ({ after: _, followedBy = [], ...first }: StepEdit) => [
	first,
	...followedBy,
];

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
	/** What they do. Nobody knows that any more of some that were made long ago. */
	edits: ReadonlyMap<number, StepEdit>;
	/** Those whose pictures are missing. */
	unstored: ReadonlyMap<number, StepEdit>;
	/** Those of them whose pictures have made room, until somebody needs them again. */
	resting: ReadonlySet<number>;
	/** When another step was shown last; milliseconds since 1970. */
	edited?: number;
}

export async function readSteps(projectFolder: string): Promise<StoredSteps> {
	const noted = await readNotedSteps(projectFolder);
	const notes = new Map(noted.steps.map((note) => [note.number, note]));
	const edits = new Map<number, StepEdit>();
	const unstored = new Map<number, StepEdit>();
	const resting = new Set<number>();
	const steps = [firstStep];
	for (let number = 1; ; number++) {
		const note = notes.get(number);
		const hasPicture = localFileExists(layerImagePath(projectFolder, number));
		// Behind a noted step, pictures without notes are left from edits that were taken back.
		if (!note && (!hasPicture || edits.size)) break;
		const stored = await readStep(projectFolder, number);
		if (!note) {
			steps.push(stored);
			continue;
		}
		const { tool, edit, made, isDrawn } = note;
		const appState = features.find((feature) => feature === tool);
		const isKnown = isDrawn && stored.made === made;
		steps.push(isKnown ? stored : newStep(number, appState, edit, made));
		edits.set(number, edit);
		if (isDrawn && hasPicture) continue;
		unstored.set(number, edit);
		if (isDrawn) resting.add(number);
	}
	const last = steps.length - 1;
	const { number = last, since: edited } = noted.shown ?? {};
	const current = Math.min(number, last);
	return { steps, current, edits, unstored, resting, edited };
}

async function readStep(
	projectFolder: string,
	number: number,
): Promise<EditStep> {
	const { appState, distorted, analyzed, made, texts } =
		(await readStored(stepConfPath(projectFolder, number), asMap)) ?? {};
	return {
		number,
		made: Number(made) || number,
		appState: features[Number(appState)],
		analyzed: Array.isArray(analyzed)
			? analyzed.flatMap((at) => analyses[Number(at)] ?? [])
			: [],
		distorted: distorted === true,
		texts: arePlaced(texts) ? texts : undefined,
	};
}

/** Whether it is known where words lie. */
function arePlaced(texts: unknown): texts is PhotoTexts {
	const { items } = Object(texts);
	const isPlaced = (item: unknown) =>
		["x", "y", "width", "height"].every((key) =>
			Number.isFinite(Object(item)[key]),
		);
	return Array.isArray(items) && items.every(isPlaced);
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

/** The last picture that is there of the way to a step, whose it is, and what was done since. */
export function latestPicture(
	projectFolder: string,
	current: number,
	unstored: StoredSteps["unstored"],
): { number: number; from: string; edits: PhotoEdit[] } {
	const edits: PhotoEdit[] = [];
	let number = current;
	for (let edit = unstored.get(number); edit; edit = unstored.get(number)) {
		edits.unshift(...partsOf(edit));
		number = edit.after ?? number - 1;
	}
	const from = localBase + picturePath(projectFolder, number);
	return { number, from, edits };
}
