import type { Detail, PhotoPart } from "../../../../engine/photo/closeUp.ts";
import type { FullSize } from "../../../../engine/photo/fullSize.ts";
import type { PhotoEdit } from "../../../../engine/photo/photoEdit.ts";
import type { Patch } from "../../../../engine/photo/retouch/patch.ts";
import type { Size } from "../../../../engine/render/placement.ts";
import type { Remote } from "../../../../engine/worker/calls.ts";
import { startPhotoEngine } from "../../../native/photoEngine.ts";
import {
	DiskFullError,
	isDiskFull,
} from "../../../platform/files/fileErrors.ts";
import {
	listLocalFiles,
	localBase,
	localFileExists,
} from "../../../platform/files/localFiles.ts";
import { deleteLocalFolder } from "../../../platform/files/localFolders.ts";
import { logError } from "../../../platform/log/appLog.ts";
import { ValueNotifier } from "../../../platform/notifier.ts";
import { OrderedTaskQueue } from "../../../platform/orderedTaskQueue.ts";
import type { Feature } from "../../../project/feature.ts";
import {
	type Analysis,
	deleteFiles,
	type EditStep,
	firstStep,
	layerImagePath,
	readSteps,
	type StoredSteps,
	stepConfPath,
	stepNotePath,
	writeCurrentStep,
	writeStepConf,
} from "./editSteps.ts";

/** Two photos of this size at once would take too much of a phone's memory. */
export const mostPixelsBeside = 20_000_000;
const retryMs = 2000;

/** Writes down what an edit does, at a path of the project. */
type NoteEdit = (edit: PhotoEdit, path: string) => Promise<void>;

/**
 * The steps of a photo. What each one does is noted within a moment, so that nothing is lost
 * when the app is closed; its picture at the full size comes after it, beside the editing.
 */
export class PhotoHistory {
	readonly canUndo = new ValueNotifier(false);
	readonly canRedo = new ValueNotifier(false);
	/** Why the last step could not be stored; undefined while all are. */
	readonly saveError = new ValueNotifier<unknown>(undefined);

	#steps: EditStep[];
	#current: number;
	/** What the steps do whose pictures are still to come, by their numbers. */
	readonly #unstored: Map<number, PhotoEdit>;
	/** Numbers under which there may be pictures of steps that were taken back. */
	readonly #stale = new Set<number>();
	/** Small files, so that their order is that of the user's steps. */
	readonly #notes = new OrderedTaskQueue();
	readonly #unwritten: (() => Promise<void>)[] = [];
	#nextTry?: ReturnType<typeof setTimeout>;
	#isClosed = false;
	#leavesPictures = false;
	readonly #pictures = new OrderedTaskQueue();
	readonly #fileEngine = startPhotoEngine({ restAfterSec: 10 });
	readonly #exportEngine = startPhotoEngine({ restAfterSec: 10 });
	/** Of a large photo: the steps' pictures wait for it. */
	#exporting?: Promise<unknown>;
	#storing?: { stop: AbortController; ended: Promise<unknown> };

	private constructor(
		private readonly folder: string,
		private readonly noteEdit: NoteEdit,
		{ steps, current, unstored }: StoredSteps,
	) {
		this.#steps = steps;
		this.#current = current;
		this.#unstored = unstored;
		for (
			let number = steps.length;
			localFileExists(layerImagePath(folder, number));
			number++
		)
			this.#stale.add(number);
		if (!unstored.size) this.#note(() => deleteLocalFolder(workFolder(folder)));
		this.#tellSteps();
	}

	static async read(folder: string, noteEdit: NoteEdit): Promise<PhotoHistory> {
		return new PhotoHistory(folder, noteEdit, await readSteps(folder));
	}

	get current(): number {
		return this.#current;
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
		this.#note(async () => {
			if (this.#steps[at] === noted) await writeStepConf(this.folder, noted);
		});
	}

	/** What a step does as long as its picture is not stored. */
	unstoredEdit(number: number): PhotoEdit | undefined {
		return this.#unstored.get(number);
	}

	/** The first step is the photo itself, which lies there from the start. */
	pathOf(number: number): string {
		const path = layerImagePath(this.folder, number);
		return number > 0 || localFileExists(path) ? path : this.#sourcePath;
	}

	get #sourcePath(): string {
		const path = listLocalFiles(this.folder).find((path) =>
			path.startsWith(`${this.folder}source`),
		);
		if (!path) throw new Error(`There is no photo in ${this.folder}`);
		return path;
	}

	/** Goes to a new step, which takes the place of those that were taken back. */
	add(appState: Feature, edit: PhotoEdit): number {
		const number = this.#current + 1;
		const dropped = this.#steps.slice(number);
		const distorted = edit.shape !== undefined;
		const step: EditStep = { number, appState, analyzed: [], distorted };
		this.#steps = [...this.#steps.slice(0, number), step];
		for (const { number } of dropped) {
			this.#unstored.delete(number);
			this.#stale.add(number);
		}
		this.#unstored.set(number, edit);
		this.#note(async () => {
			const numbers = dropped.map(({ number }) => number).toReversed();
			await deleteFiles([
				...numbers.map((number) => stepNotePath(this.folder, number)),
				...numbers.map((number) => stepConfPath(this.folder, number)),
			]);
			await this.noteEdit(edit, localBase + stepNotePath(this.folder, number));
			await writeStepConf(this.folder, step);
		});
		this.goTo(number);
		this.storePictures();
		return number;
	}

	/** False when there is no such step. */
	goTo(number: number): boolean {
		if (!this.#steps[number]) return false;
		this.#current = number;
		this.#tellSteps();
		this.#note(() => writeCurrentStep(this.folder, number));
		return true;
	}

	/** Writes the photo as it stands for others. */
	export(path: string, options: ImageEncodeOptions, size: Size): Promise<void> {
		const { from, edits } = this.#latest;
		return this.#beforeSteps(size, (calls) =>
			calls.store(from, edits, localBase + path, {
				...options,
				notesOf: localBase + this.#sourcePath,
			}),
		);
	}

	/** Writes what fits into the place that a mask covers, after an edit that is no step yet. */
	fill(
		mask: string,
		path: string,
		tried: readonly PhotoEdit[],
		size: Size,
	): Promise<Patch | undefined> {
		const { from, edits } = this.#latest;
		return this.#beforeSteps(size, (calls) =>
			calls.fill(from, [...edits, ...tried], mask, localBase + path),
		);
	}

	/** A part of the photo as it stands, with its detail. */
	detail(part: PhotoPart, mostPixels: number, size: Size): Promise<Detail> {
		const { from, edits } = this.#latest;
		return this.#beforeSteps(size, (calls) =>
			calls.detail(from, edits, part, mostPixels),
		);
	}

	/** The last step whose picture is stored, and what was done since: nobody waits for it. */
	get #latest() {
		const edits: PhotoEdit[] = [];
		let from = this.#current;
		for (let edit = this.#unstored.get(from); edit; ) {
			edits.unshift(edit);
			edit = this.#unstored.get(--from);
		}
		return { from: localBase + this.pathOf(from), edits };
	}

	/** Has something worked out that the user waits for; the steps' pictures come after it. */
	async #beforeSteps<Result>(
		{ width, height }: Size,
		work: (calls: Remote<FullSize>) => Promise<Result>,
	): Promise<Result> {
		const isLarge = width * height > mostPixelsBeside;
		const result = isLarge
			? this.#alone(() => work(this.#fileEngine.calls))
			: work(this.#exportEngine.calls);
		try {
			return await result;
		} catch (error) {
			throw isDiskFull(error) ? new DiskFullError(error) : error;
		}
	}

	/** One large photo at a time: what is being stored gives its memory back first. */
	async #alone<Result>(work: () => Promise<Result>): Promise<Result> {
		const before = this.#exporting;
		const result = (async () => {
			await before;
			this.#storing?.stop.abort();
			await this.#storing?.ended;
			return work();
		})();
		const ended = result.catch(() => {});
		this.#exporting = ended;
		try {
			return await result;
		} finally {
			if (this.#exporting === ended) this.#exporting = undefined;
		}
	}

	/** Resolves when the pictures of all steps are there, or one can't be stored. */
	async whenStored(): Promise<void> {
		await this.#pictures.waitQueueIdle();
		await this.#notes.waitQueueIdle();
	}

	/** The pictures that are still missing are stored when the photo is open again. */
	leavePictures(): void {
		this.#leavesPictures = true;
		this.#storing?.stop.abort();
	}

	async close(): Promise<void> {
		await this.whenStored();
		this.#isClosed = true;
		clearTimeout(this.#nextTry);
		this.#fileEngine.end();
		this.#exportEngine.end();
	}

	/**
	 * Gives up the steps that are only noted, and what came after them: something that they
	 * need is gone. False when there are none.
	 */
	dropUnstored(): boolean {
		const [first] = this.#unstored.keys();
		if (!first) return false;
		const dropped = this.#steps.splice(first).toReversed();
		this.#unstored.clear();
		this.#note(() =>
			deleteFiles(
				dropped.map(({ number }) => stepNotePath(this.folder, number)),
			),
		);
		return this.goTo(Math.min(this.#current, first - 1));
	}

	/** Has all pictures stored that are still missing, one after the other. */
	storePictures(): void {
		this.#watch(this.#pictures.enqueueSerialTask(() => this.#storeMissing()));
	}

	async #storeMissing(): Promise<void> {
		if (!localFileExists(layerImagePath(this.folder, 0)))
			await this.#store(this.#sourcePath, [], 0);
		while (!this.#leavesPictures) {
			const stale = [...this.#stale].sort((a, b) => b - a);
			this.#stale.clear();
			await deleteFiles(
				stale.map((number) => layerImagePath(this.folder, number)),
			);
			const [next] = this.#unstored;
			if (!next) return;
			const [number, edit] = next;
			await this.#store(this.pathOf(number - 1), [edit], number);
			if (this.#leavesPictures) return;
			// Taken back meanwhile, and another one has its place.
			if (this.#unstored.get(number) !== edit) continue;
			this.#unstored.delete(number);
			this.#note(() => deleteFiles([stepNotePath(this.folder, number)]));
		}
	}

	async #store(
		from: string,
		edits: PhotoEdit[],
		number: number,
	): Promise<void> {
		const to = layerImagePath(this.folder, number);
		while (this.#exporting) await this.#exporting;
		const stop = new AbortController();
		const stored = this.#fileEngine.calls.store(
			...([localBase + from, edits, localBase + to, undefined] as const),
			stop.signal,
		);
		this.#storing = { stop, ended: stored.catch(() => {}) };
		try {
			await stored;
		} catch (error) {
			if (!stop.signal.aborted) throw error;
			if (!this.#leavesPictures) await this.#store(from, edits, number);
		} finally {
			this.#storing = undefined;
		}
	}

	#note(write: () => Promise<void>): void {
		this.#unwritten.push(write);
		this.#watch(this.#notes.enqueueSerialTask(() => this.#writeNotes()));
	}

	/** In the order of the user's steps: one that finds no room holds up those after it. */
	async #writeNotes(): Promise<void> {
		for (let next = this.#unwritten[0]; next; next = this.#unwritten[0]) {
			await next();
			this.#unwritten.shift();
		}
	}

	/** Room may be found again. */
	#tryAgainLater(): void {
		clearTimeout(this.#nextTry);
		this.#nextTry = setTimeout(() => {
			this.#watch(this.#notes.enqueueSerialTask(() => this.#writeNotes()));
			this.storePictures();
		}, retryMs);
	}

	#watch(writing: Promise<void>): void {
		writing.then(
			() => {
				if (!this.#unwritten.length) this.saveError.value = undefined;
			},
			(error) => {
				logError("A step of a photo could not be stored", error);
				this.saveError.value = error;
				const isFull = isDiskFull(error) || error instanceof DiskFullError;
				if (isFull && !this.#isClosed) this.#tryAgainLater();
			},
		);
	}

	#tellSteps(): void {
		this.canUndo.value = this.#current > 0;
		this.canRedo.value = this.#current < this.#steps.length - 1;
	}
}

/** Holds what tools make for their edits, apart from the steps. */
export const workFolder = (projectFolder: string) => `${projectFolder}work/`;
