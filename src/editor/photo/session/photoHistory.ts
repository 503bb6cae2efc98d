import type { People } from "../../../../engine/fill/people/bystanders.ts";
import type { Detail, PhotoPart } from "../../../../engine/photo/closeUp.ts";
import type { Filling } from "../../../../engine/photo/fullSize.ts";
import { isLarge } from "../../../../engine/photo/largePhoto.ts";
import type { PhotoEdit } from "../../../../engine/photo/photoEdit.ts";
import type { Size } from "../../../../engine/render/placement.ts";
import { isDiskFull } from "../../../platform/files/fileErrors.ts";
import {
	listLocalFiles,
	localBase,
	localFileExists,
} from "../../../platform/files/localFiles.ts";
import { logError, logWarning } from "../../../platform/log/appLog.ts";
import { ValueNotifier } from "../../../platform/notifier.ts";
import { OrderedTaskQueue } from "../../../platform/orderedTaskQueue.ts";
import type { Feature } from "../../../project/feature.ts";
import { newTime } from "../../../project/folders/projectFolders.ts";
import {
	noteDrawnStep,
	noteSteps,
	type StepEdit,
} from "../../../project/history/notedSteps.ts";
import {
	type Analysis,
	deleteFiles,
	type EditStep,
	firstStep,
	latestPicture,
	layerImagePath,
	newStep,
	partsOf,
	picturePath,
	readSteps,
	type StoredSteps,
	sourcePath,
	stepConfPath,
	writeStepConf,
} from "./editSteps.ts";
import {
	copyForOthers,
	finishedFile,
	finishedFolder,
} from "./finishedPhoto.ts";
import { FullSizeWork } from "./fullSizeWork.ts";
import { type PlaceOnPhoto, placesAfter, placesOf } from "./placesOnPhoto.ts";
import { canBeDrawn, restPhoto, tidyWork } from "./restPhoto.ts";

const retryMs = 2000;

interface NewSteps {
	steps?: readonly EditStep[];
	/** Whatever came after this one is gone. */
	last?: number;
}

/**
 * The steps of a photo. What each one does is noted before anything else happens, so that
 * nothing is lost when the app is closed; its picture at the full size comes after it, beside
 * the editing, and with it the file that others get.
 */
export class PhotoHistory {
	readonly canUndo = new ValueNotifier(false);
	readonly canRedo = new ValueNotifier(false);
	/** Why the last step could not be stored; undefined while all are. */
	readonly saveError = new ValueNotifier<unknown>(undefined);

	#steps: readonly EditStep[];
	#current: number;
	/** What the steps do, by their numbers, as far as that is known. */
	readonly #edits: Map<number, StepEdit>;
	/** The same of those whose pictures are missing. */
	readonly #unstored: Map<number, StepEdit>;
	/** Those whose pictures nobody needs just now. */
	readonly #resting: Set<number>;
	/** Numbers under which there may be pictures of steps that were taken back. */
	readonly #stale = new Set<number>();
	/** Small ones, written in the order of the user's steps. */
	readonly #files = new OrderedTaskQueue();
	readonly #unwritten: (() => Promise<void>)[] = [];
	/** Something could not be noted. */
	#isUnnoted = false;
	/** A step is noted that is not made yet. */
	#isAhead = false;
	#nextTry?: ReturnType<typeof setTimeout>;
	#isClosed = false;
	readonly #pictures = new OrderedTaskQueue();
	readonly #fullSize = new FullSizeWork();
	/** The file for others that is written with a step's picture; nothing when that fails. */
	#finishing?: { made: number; path: Promise<string | undefined> };

	private constructor(
		private readonly folder: string,
		private readonly note: typeof noteSteps,
		{ steps, current, edits, unstored, resting }: StoredSteps,
	) {
		this.#steps = steps;
		this.#current = current;
		this.#edits = new Map(edits);
		this.#unstored = new Map(unstored);
		this.#resting = new Set(resting);
		// Tools look closely at the photo that is shown.
		this.#resting.delete(current);
		for (
			let number = steps.length;
			localFileExists(layerImagePath(folder, number));
			number++
		)
			this.#stale.add(number);
		this.#write(tidyWork(folder, edits.values()));
		this.#write(() => this.#tidyFinished());
		this.#tellSteps();
	}

	static async read(folder: string, note = noteSteps): Promise<PhotoHistory> {
		return new PhotoHistory(folder, note, await readSteps(folder));
	}

	get current(): number {
		return this.#current;
	}

	/** The one that is shown. */
	get step(): EditStep {
		return this.#steps[this.#current] ?? firstStep;
	}

	/** Where words lie on the photo. */
	get wordPlaces(): PlaceOnPhoto[] {
		return this.#wordPlacesAt(this.#current);
	}

	#wordPlacesAt(number: number): PlaceOnPhoto[] {
		const step = this.#steps[number];
		if (!step || number < 1) return [];
		const edit = this.#edits.get(number);
		if (edit)
			return partsOf(edit).reduce(
				placesAfter,
				this.#wordPlacesAt(edit.after ?? number - 1),
			);
		const before = step.distorted ? [] : this.#wordPlacesAt(number - 1);
		return [...before, ...(step.texts ? placesOf(step.texts) : [])];
	}

	/** Remembers that something was found out about a step's picture, if it is still there. */
	noteAnalysis(step: EditStep, analysis: Analysis): void {
		const at = this.#steps.indexOf(step);
		if (at < 1) return;
		const noted = { ...step, analyzed: [...step.analyzed, analysis] };
		this.#steps = this.#steps.with(at, noted);
		this.#write(async () => {
			if (this.#steps[at] === noted) await writeStepConf(this.folder, noted);
		});
	}

	/** What a step does as long as its picture is not stored. */
	unstoredEdit(number: number): StepEdit | undefined {
		return this.#unstored.get(number);
	}

	/** What was done after a step, up to the one that is shown; nothing when nobody knows that any more. */
	editsSince(number: number): PhotoEdit[] | undefined {
		const edits: PhotoEdit[] = [];
		for (let at = number + 1; at <= this.#current; at++) {
			const edit = this.#edits.get(at);
			if (!edit || edit.after !== undefined) return undefined;
			edits.push(...partsOf(edit));
		}
		return edits;
	}

	/** The last picture that is there of the way to a step, and what was done since. */
	wayTo(number: number) {
		return latestPicture(this.folder, number, this.#unstored);
	}

	pathOf(number: number): string {
		return picturePath(this.folder, number);
	}

	/** The number of the step that was made then; nothing when there is none. */
	numberOf(made: number): number | undefined {
		return this.#steps.find((step) => step.made === made)?.number;
	}

	/** Goes to a new step behind another one; it takes the place of those that were there. */
	add(
		appState: Feature,
		edit: StepEdit,
		made?: number,
		onto = this.#current,
	): number {
		const number = onto + 1;
		const step = newStep(number, appState, edit, made);
		const confs = this.#drop(number);
		this.#steps = [...this.#steps, step];
		this.#edits.set(number, edit);
		this.#unstored.set(number, edit);
		this.#isAhead = false;
		this.#show(number, { steps: [step], last: number });
		this.#write(async () => {
			await deleteFiles(confs);
			await writeStepConf(this.folder, step);
		});
		this.storePictures();
		return number;
	}

	/** Forgets a step, and what came after it. Gives the files that tell of them. */
	#drop(number: number): string[] {
		const dropped = this.#steps.slice(number).map(({ number }) => number);
		this.#steps = this.#steps.slice(0, number);
		for (const number of dropped) {
			this.#edits.delete(number);
			this.#unstored.delete(number);
			this.#resting.delete(number);
			this.#stale.add(number);
		}
		return dropped
			.toReversed()
			.map((number) => stepConfPath(this.folder, number));
	}

	/** False when there is no such step. */
	goTo(number: number): boolean {
		if (!this.#steps[number]) return false;
		this.#show(number);
		return true;
	}

	/** Goes back to a step for this time only: the later ones can't be shown just now. */
	lookAt(number: number): void {
		this.#current = number;
		this.#tellSteps();
	}

	/** Gives up a step, and what came after it, for good. */
	giveUp(number: number): void {
		const confs = this.#drop(number);
		this.#show(number - 1, { last: number - 1 });
		this.#write(() => deleteFiles(confs));
		this.storePictures();
	}

	/** What is noted comes first: a phone may end the app at any moment. */
	#show(number: number, change: NewSteps = {}): void {
		this.#current = number;
		this.#note(change);
		this.#tellSteps();
	}

	#note({ steps = [], last }: NewSteps): void {
		// After a failure, all is noted once more when there is room again.
		if (this.#isUnnoted) return;
		const noted = steps.flatMap(({ number, made, appState }) => {
			const edit = this.#edits.get(number);
			const isDrawn = !this.#unstored.has(number) || this.#resting.has(number);
			return edit ? [{ number, made, tool: appState, edit, isDrawn }] : [];
		});
		const change = { shown: this.#current, steps: noted, last };
		this.#watch(
			this.note(this.folder, change).catch((error) => {
				this.#isUnnoted = true;
				throw error;
			}),
		);
	}

	/** Notes what is still being tried, so that it is a step should the app be ended now. */
	noteAhead(tool: Feature, edit: PhotoEdit): void {
		if (this.#isUnnoted) return;
		this.#isAhead = true;
		const number = this.#current + 1;
		const step = { number, made: newTime(), tool, edit };
		this.note(this.folder, {
			shown: number,
			steps: [step],
			last: number,
		}).catch((error) => logWarning("What is tried is not noted", error));
	}

	/** The app goes on: what is tried is no step yet. */
	forgetAhead(): void {
		if (!this.#isAhead) return;
		this.#isAhead = false;
		this.#note({ last: this.#current });
		// Those that were taken back can be done again.
		this.#note({ steps: this.#steps, last: this.#steps.length - 1 });
	}

	/**
	 * The photo as it stands, as a file for others; gives its path. It is begun with the step, so
	 * that it is mostly there when somebody asks for it.
	 */
	async finish(size: Size): Promise<string> {
		const { step } = this;
		const ready = finishedFile(this.folder, step);
		if (ready) return ready;
		// None is written with the picture of a large photo.
		const isComing = !isLarge(size) && this.#finishing?.made === step.made;
		const coming = isComing && (await this.#finishing?.path);
		if (coming) return coming;
		const { from, edits } = this.#latest;
		return this.#fullSize.first(size, (calls) =>
			calls.finish(from, edits, copyForOthers(this.folder, step)),
		);
	}

	/** Writes a picture that is no step, and gives its path: `to` with the ending that fits. */
	async drawApart(
		to: string,
		size: Size,
		{ from, edits }: { from: string; edits: readonly PhotoEdit[] },
		more: readonly PhotoEdit[],
	): Promise<string> {
		const copy = {
			...copyForOthers(this.folder, this.step),
			to: localBase + to.replace(/\.\w+$/, ""),
		};
		const path = await this.#fullSize.first(size, (calls) =>
			calls.finish(from, [...edits, ...more], copy),
		);
		return path.slice(localBase.length);
	}

	/** Writes what fits into the place that a mask covers, after an edit that is no step yet. */
	fill(
		mask: string,
		path: string,
		tried: readonly PhotoEdit[],
		size: Size,
		people?: People,
		isLetters = false,
	): Promise<Filling | undefined> {
		const { from, edits } = this.#latest;
		return this.#fullSize.first(size, (calls) =>
			calls.fill(
				from,
				[...edits, ...tried],
				mask,
				localBase + path,
				people,
				isLetters,
			),
		);
	}

	/** A part of the photo as it stands, with its detail. */
	detail(part: PhotoPart, mostPixels: number, size: Size): Promise<Detail> {
		const { from, edits } = this.#latest;
		return this.#fullSize.first(size, (calls) =>
			calls.detail(from, edits, part, mostPixels),
		);
	}

	/** The last step whose picture is stored, and what was done since: nobody waits for it. */
	get #latest() {
		return this.wayTo(this.#current);
	}

	/** Resolves when the picture of the step that is shown is there, or can't be stored. */
	async whenDrawn(): Promise<void> {
		if (this.#resting.delete(this.#current)) this.storePictures();
		if (this.#unstored.has(this.#current)) await this.whenStored();
	}

	/** Resolves when the pictures of all steps are there, or one can't be stored. */
	async whenStored(): Promise<void> {
		await this.#pictures.waitQueueIdle();
		await this.#files.waitQueueIdle();
	}

	/** The pictures that are still missing are stored when the photo is open again. */
	leavePictures(): void {
		this.#fullSize.leave();
	}

	async close(): Promise<void> {
		await this.whenStored();
		this.#isClosed = true;
		clearTimeout(this.#nextTry);
		this.#fullSize.end();
		if (this.saveError.value) return;
		await this.#tidyFinished();
		await restPhoto(this.folder);
	}

	/** Has all pictures stored that are still missing, one after the other. */
	storePictures(): void {
		this.#watch(this.#pictures.enqueueSerialTask(() => this.#storeMissing()));
	}

	async #storeMissing(): Promise<void> {
		const isNew = !localFileExists(layerImagePath(this.folder, 0));
		if (isNew && !this.#edits.size)
			await this.#store(localBase + sourcePath(this.folder), [], firstStep);
		while (!this.#fullSize.isLeft) {
			const stale = [...this.#stale].sort((a, b) => b - a);
			this.#stale.clear();
			await deleteFiles(
				stale.map((number) => layerImagePath(this.folder, number)),
			);
			const next = [...this.#unstored].find(([at]) => !this.#resting.has(at));
			if (!next) return;
			const [number, edit] = next;
			const step = this.#steps[number];
			if (!step) return;
			const { from, edits } = this.wayTo(number);
			await this.#store(from, edits, step);
			if (this.#fullSize.isLeft) return;
			// Taken back meanwhile, and another one has its place.
			if (this.#unstored.get(number) !== edit) continue;
			this.#unstored.delete(number);
			this.#write(async () => {
				// The disk has the picture, too, once it has what was written before and is replaced.
				await writeStepConf(this.folder, this.#steps[number] ?? step);
				await noteDrawnStep(this.folder, step);
			});
		}
	}

	async #store(
		from: string,
		edits: PhotoEdit[],
		step: EditStep,
	): Promise<void> {
		let tellCopy: (path?: string) => void = () => {};
		const isWanted =
			step.made === this.step.made && !finishedFile(this.folder, step);
		if (isWanted) {
			const path = new Promise<string | undefined>((done) => {
				tellCopy = done;
			});
			this.#finishing = { made: step.made, path };
		}
		try {
			await this.#fullSize.store({
				from,
				edits,
				to: localBase + layerImagePath(this.folder, step.number),
				copy: isWanted ? copyForOthers(this.folder, step) : undefined,
				onCopied: tellCopy,
			});
		} finally {
			tellCopy();
		}
	}

	/** What others got of earlier steps is made again if somebody wants it. */
	async #tidyFinished(): Promise<void> {
		const kept = finishedFile(this.folder, this.step);
		const all = listLocalFiles(finishedFolder(this.folder));
		await deleteFiles(all.filter((path) => path !== kept));
	}

	#write(write: () => Promise<void>): void {
		this.#unwritten.push(write);
		this.#watch(this.#files.enqueueSerialTask(() => this.#writeFiles()));
	}

	/** In the order of the user's steps: one that finds no room holds up those after it. */
	async #writeFiles(): Promise<void> {
		for (let next = this.#unwritten[0]; next; next = this.#unwritten[0]) {
			await next();
			this.#unwritten.shift();
		}
	}

	/** Room may be found again. */
	#tryAgainLater(): void {
		clearTimeout(this.#nextTry);
		this.#nextTry = setTimeout(() => {
			if (this.#isUnnoted) {
				this.#isUnnoted = false;
				this.#note({ steps: this.#steps, last: this.#steps.length - 1 });
			}
			this.#watch(this.#files.enqueueSerialTask(() => this.#writeFiles()));
			this.#watch(this.#pictures.enqueueSerialTask(() => this.#restOthers()));
			this.storePictures();
		}, retryMs);
	}

	/** Room is short: pictures that can be drawn again go, but for the one that is shown. */
	async #restOthers(): Promise<void> {
		const others = [...this.#edits].filter(
			([number, edit]) =>
				number !== this.#current &&
				!this.#unstored.has(number) &&
				canBeDrawn(edit),
		);
		for (const [number, edit] of others) {
			this.#unstored.set(number, edit);
			this.#resting.add(number);
		}
		await deleteFiles(
			others.map(([number]) => layerImagePath(this.folder, number)),
		);
	}

	#watch(writing: Promise<void>): void {
		writing.then(
			() => {
				if (!this.#unwritten.length && !this.#isUnnoted)
					this.saveError.value = undefined;
			},
			(error) => {
				logError("A step of a photo could not be stored", error);
				this.saveError.value = error;
				const isFull = isDiskFull(error);
				if (isFull && !this.#isClosed) this.#tryAgainLater();
			},
		);
	}

	#tellSteps(): void {
		this.canUndo.value = this.#current > 0;
		this.canRedo.value = this.#current < this.#steps.length - 1;
	}
}
