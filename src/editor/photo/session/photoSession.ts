import type { PhotoEdit } from "../../../../engine/photo/photoEdit.ts";
import type { Pass } from "../../../../engine/render/framePlan.ts";
import type { Size } from "../../../../engine/render/placement.ts";
import { handleProcessUiError } from "../../../app/processUi.ts";
import {
	startPhotoEngine,
	takePhotoEngine,
} from "../../../native/photoEngine.ts";
import {
	listLocalFiles,
	localBase,
	localFileExists,
} from "../../../platform/files/localFiles.ts";
import { deleteLocalFolder } from "../../../platform/files/localFolders.ts";
import { logError } from "../../../platform/log/appLog.ts";
import { ValueNotifier } from "../../../platform/notifier.ts";
import { OrderedTaskQueue } from "../../../platform/orderedTaskQueue.ts";
import { setCurrentProjectFolder } from "../../../project/folders/currentProjectFolder.ts";
import { lockProject } from "../../../project/projectLock.ts";
import { EditorJobs, type JobControl } from "../../jobs/editorJobs.ts";
import type { Feature } from "../../tools/feature.ts";
import type { PanelTool, Trial } from "../../tools/tool.ts";
import { Toolbox } from "../../tools/toolbox.ts";
import {
	type Analysis,
	deleteSteps,
	type EditStep,
	firstStep,
	layerImagePath,
	readSteps,
	writeCurrentStep,
	writeStepConf,
} from "./editSteps.ts";

export type PhotoTool = PanelTool<PhotoSession>;

/** What the open tool waits for, among the jobs. */
const toolWork = "open tool";

/** An open photo with its steps, and everything that can be done to it. */
export class PhotoSession {
	readonly toolbox = new Toolbox<PhotoSession, PhotoTool>((tool) =>
		this.#begin(tool.name),
	);
	/** Of the photo as it is shown, in pixels. */
	readonly size: ValueNotifier<Size>;
	readonly canUndo = new ValueNotifier(false);
	readonly canRedo = new ValueNotifier(false);
	/** Why the last step could not be stored; undefined while all are. */
	readonly saveError = new ValueNotifier<unknown>(undefined);
	readonly jobs = new EditorJobs();

	#steps: EditStep[];
	#current: number;
	readonly #isTrialChanged = new ValueNotifier(false);
	/** What the open tool would make of the photo, and what it shows of that. */
	#tried?: { edit: PhotoEdit; shown: PhotoEdit };
	#wanted?: { edit?: PhotoEdit };
	/** Work out full sizes: of steps, and of what the user waits for. */
	readonly #fileEngine = startPhotoEngine({ restAfterSec: 10 });
	readonly #exportEngine = startPhotoEngine({ restAfterSec: 10 });
	/** What was done in steps whose files are still to come, by their numbers. */
	readonly #unstored = new Map<number, PhotoEdit>();
	/** Steps are written one after the other, beside the editing. */
	readonly #writes = new OrderedTaskQueue();

	private constructor(
		readonly projectFolder: string,
		private readonly engine: ReturnType<typeof startPhotoEngine>,
		steps: EditStep[],
		current: number,
		size: Size,
		/** Where the engine draws. */
		readonly canvas: HTMLCanvasElement,
		private readonly unlock: () => void,
	) {
		this.#steps = steps;
		this.#current = current;
		this.size = new ValueNotifier(size);
		this.#tellSteps();
		if (!steps.length) {
			this.#steps = [firstStep];
			this.#write(() => this.#store(0, sourcePathOf(projectFolder)));
		}
	}

	/** Opens a project at the step where it was left; a new one at its photo. */
	static async open(projectFolder: string): Promise<PhotoSession> {
		const unlock = await lockProject(projectFolder);
		const engine = takePhotoEngine();
		try {
			setCurrentProjectFolder(projectFolder);
			await deleteLocalFolder(workFolder(projectFolder));
			const { steps, current } = await readSteps(projectFolder);
			const path = steps.length
				? layerImagePath(projectFolder, current)
				: sourcePathOf(projectFolder);
			const canvas = document.createElement("canvas");
			const opened = engine.calls.open(localBase + path);
			// The graphics side gets ready while the photo is read.
			void engine.calls
				.setCanvas(canvas.transferControlToOffscreen())
				.catch(() => {});
			const size = await opened;
			return new PhotoSession(
				projectFolder,
				engine,
				steps,
				current,
				size,
				canvas,
				unlock,
			);
		} catch (error) {
			engine.end();
			unlock();
			throw error;
		}
	}

	/** Tells how many pixels the photo takes up on the screen. */
	setLimit(width: number, height: number): void {
		void this.engine.calls.setLimit(width, height);
	}

	/** The photo without what the open tool tries, at the size of the screen; for who looks into it. */
	picture(): Promise<ImageBitmap> {
		return this.engine.calls.picture();
	}

	/** The one that is shown. */
	get step(): EditStep {
		return this.#steps[this.#current] ?? firstStep;
	}

	/** Remembers that something was found out about a step's picture, if it is still there. */
	noteAnalysis(step: EditStep, analysis: Analysis): void {
		const at = this.#steps.indexOf(step);
		if (at < 1) return;
		const noted = { ...step, analyzed: [...step.analyzed, analysis] };
		this.#steps = this.#steps.with(at, noted);
		this.#write(async () => {
			if (this.#steps[at] === noted)
				await writeStepConf(this.projectFolder, noted);
		});
	}

	/** Shows what looks would do, in place of what the open tool tried before. */
	tryLooks(looks: readonly Pass[]): void {
		this.tryEdit(looks.length ? { looks } : undefined);
	}

	/** The same for any change; a tool may show something else of it than it will make. */
	tryEdit(edit: PhotoEdit | undefined, shown = edit): void {
		this.#tried = edit && { edit, shown: shown ?? edit };
		this.#isTrialChanged.value = edit !== undefined;
		void this.#show(shown);
	}

	/**
	 * What the open tool takes long for. The picture shows how far it is and a way to cancel
	 * it; it ends with the tool. Gives nothing when it was cancelled or has failed: the user
	 * knows why.
	 */
	async work<Result>(
		title: string,
		work: (control: JobControl) => Promise<Result>,
	): Promise<Result | undefined> {
		try {
			return await this.jobs.run({ title, purpose: toolWork, work });
		} catch (error) {
			await handleProcessUiError(error);
			return undefined;
		}
	}

	/**
	 * A new place for a file that the open tool's edit names, such as a mask. What lies there
	 * stays until the edit is stored at its full size, also when the app is closed before.
	 */
	workPath(name: string): string {
		return `${workFolder(this.projectFolder)}${Date.now()}_${name}`;
	}

	/** While a finger holds the photo: as it was before all edits, or before the open tool. */
	showBefore(isHeld: boolean): void {
		const { calls } = this.engine;
		if (!isHeld) void this.#show(this.#tried?.shown);
		else if (this.#tried) void this.#show(undefined);
		else void calls.peek(localBase + this.#pathOf(0));
	}

	/** Shows the last of all that a finger asks for while the engine draws. */
	async #show(edit: PhotoEdit | undefined): Promise<void> {
		const isDrawing = this.#wanted !== undefined;
		this.#wanted = { edit };
		if (isDrawing) return;
		while (this.#wanted) {
			const { edit }: { edit?: PhotoEdit } = this.#wanted;
			const size = await this.engine.calls.show(edit).catch(() => undefined);
			if (size) this.#tellSize(size);
			if (this.#wanted?.edit === edit) this.#wanted = undefined;
		}
	}

	/** Only another size is news: the picture's frame follows it. */
	#tellSize({ width, height }: Size): void {
		const known = this.size.value;
		if (known.width !== width || known.height !== height)
			this.size.value = { width, height };
	}

	undo(): Promise<void> {
		return this.#goTo(this.#current - 1);
	}

	redo(): Promise<void> {
		return this.#goTo(this.#current + 1);
	}

	/** Writes the photo as a file for others; gives its path. */
	async exportPhoto(): Promise<string> {
		const isSeeThrough = await this.engine.calls.isSeeThrough();
		const path = `out/photo_${Date.now()}.${isSeeThrough ? "png" : "jpg"}`;
		// From the last step that is stored: nobody waits for the others.
		const edits: PhotoEdit[] = [];
		let from = this.#current;
		for (let edit = this.#unstored.get(from); edit; ) {
			edits.unshift(edit);
			edit = this.#unstored.get(--from);
		}
		await this.#exportEngine.calls.store(
			localBase + this.#pathOf(from),
			edits,
			localBase + path,
			isSeeThrough
				? { type: "image/png" }
				: { type: "image/jpeg", quality: 0.95 },
		);
		return path;
	}

	/** Done when all steps are stored. */
	async close(): Promise<void> {
		this.toolbox.drop();
		this.jobs.close();
		await this.#writes.waitQueueIdle();
		this.engine.end();
		this.#fileEngine.end();
		this.#exportEngine.end();
		this.unlock();
	}

	#begin(tool: Feature): Trial {
		return {
			isChanged: this.#isTrialChanged,
			keep: async () => {
				const edit = this.#tried?.edit;
				this.#endTrial();
				if (!edit) return;
				const dropped = this.#steps.slice(this.#current + 1);
				const number = this.#current + 1;
				const step: EditStep = {
					...{ number, appState: tool, analyzed: [] },
					distorted: edit.shape !== undefined,
				};
				this.#steps = [...this.#steps.slice(0, number), step];
				this.#current = number;
				this.#tellSteps();
				const path = layerImagePath(this.projectFolder, number);
				const applied = this.engine.calls.apply(edit, localBase + path);
				this.#unstored.set(number, edit);
				this.#write(async () => {
					await applied;
					await deleteSteps(this.projectFolder, dropped);
					await writeStepConf(this.projectFolder, step);
					await this.#store(number, this.#pathOf(number - 1), edit);
				});
				// The photo shows it already: nobody has to wait.
				applied.then(
					(size) => {
						if (this.#current === number) this.#tellSize(size);
					},
					() => {},
				);
			},
			drop: async () => {
				this.#endTrial();
				await this.#show(undefined);
			},
		};
	}

	#endTrial(): void {
		this.jobs.cancel(toolWork);
		this.#tried = undefined;
		this.#isTrialChanged.value = false;
	}

	async #store(number: number, from: string, edit?: PhotoEdit): Promise<void> {
		const path = layerImagePath(this.projectFolder, number);
		await this.#fileEngine.calls.store(
			localBase + from,
			edit ? [edit] : [],
			localBase + path,
		);
		if (this.#unstored.get(number) === edit) this.#unstored.delete(number);
		await writeCurrentStep(this.projectFolder, number);
	}

	async #goTo(number: number): Promise<void> {
		if (!this.#steps[number]) return;
		this.#current = number;
		this.#tellSteps();
		const show = async () => {
			const path = localBase + this.#pathOf(number);
			const size = await this.engine.calls.open(path);
			if (this.#current === number) this.#tellSize(size);
		};
		// One that the engine no longer holds may still be on its way into its file.
		await show().catch(() => this.#writes.enqueueSerialTask(show));
		this.#write(() => writeCurrentStep(this.projectFolder, this.#current));
	}

	#write(write: () => Promise<void>): void {
		this.#writes.enqueueSerialTask(write).then(
			() => {
				this.saveError.value = undefined;
			},
			(error) => {
				logError("A step of a photo could not be stored", error);
				this.saveError.value = error;
			},
		);
	}

	/** The first step is the photo itself, which lies there from the start. */
	#pathOf(number: number): string {
		const path = layerImagePath(this.projectFolder, number);
		return number > 0 || localFileExists(path)
			? path
			: sourcePathOf(this.projectFolder);
	}

	#tellSteps(): void {
		this.canUndo.value = this.#current > 0;
		this.canRedo.value = this.#current < this.#steps.length - 1;
	}
}

/** Holds what tools make for their edits, apart from the steps. */
const workFolder = (projectFolder: string) => `${projectFolder}work/`;

function sourcePathOf(projectFolder: string): string {
	const path = listLocalFiles(projectFolder).find((path) =>
		path.startsWith(`${projectFolder}source`),
	);
	if (!path) throw new Error(`There is no photo in ${projectFolder}`);
	return path;
}
