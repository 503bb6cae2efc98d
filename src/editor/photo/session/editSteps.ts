import {
	deleteLocalFile,
	localFileExists,
	openLocalFile,
	writeLocalFile,
} from "../../../platform/files/localFiles.ts";
import { logError } from "../../../platform/log/appLog.ts";
import { type Feature, features } from "../../tools/feature.ts";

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

/** No photo has been edited more often. */
const mostSteps = 50;

const procFolder = (projectFolder: string) => `${projectFolder}proc/`;

export const layerImagePath = (projectFolder: string, number: number) =>
	`${procFolder(projectFolder)}${number}.png`;

const stepConfPath = (projectFolder: string, number: number) =>
	`${procFolder(projectFolder)}${number}_conf.json`;

/** Tells which of the steps is shown; the last one when it is missing. */
const currentPath = (projectFolder: string) =>
	`${procFolder(projectFolder)}current.json`;

/** The steps of a project, and the number of the one that was shown last. */
export async function readSteps(
	projectFolder: string,
): Promise<{ steps: EditStep[]; current: number }> {
	const steps: EditStep[] = [];
	while (
		steps.length < mostSteps &&
		localFileExists(layerImagePath(projectFolder, steps.length))
	)
		steps.push(await readStep(projectFolder, steps.length));
	const last = Math.max(0, steps.length - 1);
	const stored = Number(await readJson(currentPath(projectFolder)));
	return { steps, current: stored >= 0 && stored < last ? stored : last };
}

async function readStep(
	projectFolder: string,
	number: number,
): Promise<EditStep> {
	if (number === 0) return firstStep;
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

async function readJson(path: string): Promise<unknown> {
	if (!localFileExists(path)) return undefined;
	try {
		return JSON.parse(await (await openLocalFile(path)).text());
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

/** From the last one on, so that no gap hides what is left. */
export async function deleteSteps(
	projectFolder: string,
	steps: readonly EditStep[],
): Promise<void> {
	for (const { number } of steps.toReversed())
		for (const path of [
			layerImagePath(projectFolder, number),
			stepConfPath(projectFolder, number),
		])
			if (localFileExists(path)) await deleteLocalFile(path);
}
