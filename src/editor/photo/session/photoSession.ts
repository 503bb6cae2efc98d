import type { Filling } from "../../../../engine/photo/fullSize.ts";
import {
	type PhotoEdit,
	sizeAfter,
} from "../../../../engine/photo/photoEdit.ts";
import type { Retouch } from "../../../../engine/photo/retouch/retouch.ts";
import type { Pass } from "../../../../engine/render/framePlan.ts";
import type { Size } from "../../../../engine/render/placement.ts";
import {
	type PhotoPreview,
	takePhotoEngine,
} from "../../../native/photoEngine.ts";
import {
	localBase,
	localFileExists,
} from "../../../platform/files/localFiles.ts";
import { logError, logWarning } from "../../../platform/log/appLog.ts";
import { ValueNotifier } from "../../../platform/notifier.ts";
import { OrderedTaskQueue } from "../../../platform/orderedTaskQueue.ts";
import type { Feature } from "../../../project/feature.ts";
import { setCurrentProjectFolder } from "../../../project/folders/currentProjectFolder.ts";
import { deleteProjectFolder } from "../../../project/folders/projectFolders.ts";
import type { StepEdit } from "../../../project/history/notedSteps.ts";
import { leaveProject, lockProject } from "../../../project/projectLock.ts";
import { atRest, type ViewTransform } from "../../../ui/zoom/viewTransform.ts";
import { EditorJobs, type JobControl } from "../../jobs/editorJobs.ts";
import { peopleIn } from "../../mask/peopleIn.ts";
import type { Surroundings } from "../../mask/tappedThings.ts";
import type { PanelTool, Trial } from "../../tools/tool.ts";
import { Toolbox } from "../../tools/toolbox.ts";
import { facesOf } from "../faces/facesOf.ts";
import { isResult } from "../serverJobs/resultEdit.ts";
import { whenPhotoIsThere } from "./beginPhotoProject.ts";
import { type Analysis, type EditStep, partsOf } from "./editSteps.ts";
import { mostPixelsBeside } from "./fullSizeWork.ts";
import { PhotoHistory } from "./photoHistory.ts";
import { workFolder } from "./restPhoto.ts";

export type PhotoTool = PanelTool<PhotoSession>;

const coverWidth = 640;

/** The graphics side of a browser mostly works again after this time. */
const restartMs = 500;

/** What an open tool does to the photo. */
interface Tried {
	edit: PhotoEdit;
	/** What the picture shows of it. */
	shown: PhotoEdit;
	/** What the user has asked for, and not only the tool. */
	asked?: PhotoEdit;
}

/** An open photo with its steps, and everything that can be done to it. */
export class PhotoSession {
	readonly toolbox = new Toolbox<PhotoSession, PhotoTool>(this, (tool) =>
		this.#begin(tool.name),
	);
	/** Of the photo as it is shown, in pixels. */
	readonly size = new ValueNotifier<Size>({ width: 1, height: 1 });
	/** Where the picture stands on the screen: tools show what they work on up close. */
	readonly view = new ValueNotifier<ViewTransform>(atRest);
	readonly jobs = new EditorJobs((reason) => this.toolbox.refuse(reason));
	/** The photo is somebody else's from now on. */
	isClosed = false;

	readonly #isTrialChanged = new ValueNotifier(false);
	/** Of the photo without what the open tool tries. */
	#stepSize: Size = { width: 1, height: 1 };
	#tried?: Tried;
	#showing = Promise.resolve();
	/** All of its pixels are shown that there is room for. */
	#refined = Promise.resolve();
	#wanted?: { edit?: PhotoEdit };
	/** What changes the picture or looks at it, in the order in which the user asked for it. */
	readonly #drawing = new OrderedTaskQueue();
	/** Where the photo lay when it was opened: later there is a copy among the steps, too. */
	readonly #firstName: string;

	private constructor(
		readonly projectFolder: string,
		readonly preview: PhotoPreview,
		readonly history: PhotoHistory,
		private readonly unlock: () => void,
	) {
		this.#firstName = localBase + history.pathOf(0);
		preview.restarted.listen(() => void this.#openAgain());
		document.addEventListener("visibilitychange", this.#noteTried);
		this.toolbox.open.listen(() => {
			// Whoever has worked on a part of it wants to see the photo.
			if (!this.toolbox.open.value) this.view.value = atRest;
		});
		this.jobs.running.listen(() => {
			this.toolbox.isWorking.value = this.jobs.isToolWorking;
		});
	}

	/** Opens a project at the step where it was left; a new one at its photo. */
	static async open(projectFolder: string): Promise<PhotoSession> {
		const unlock = await lockProject(projectFolder);
		const preview = takePhotoEngine();
		try {
			await whenPhotoIsThere(projectFolder);
			setCurrentProjectFolder(projectFolder);
			const history = await PhotoHistory.read(projectFolder);
			const session = new PhotoSession(projectFolder, preview, history, unlock);
			session.#tellStep(
				preview.folderAhead === projectFolder
					? await preview.calls.open(session.#firstName, "ahead")
					: await session.#openFirst(),
			);
			history.storePictures();
			void session.#refine();
			// Should the phone end the app, there is something to see at the next start.
			if (preview.folderAhead === projectFolder) void session.#writeCover();
			return session;
		} catch (error) {
			preview.end();
			// Nothing can ever be done with a new photo that the browser can't read.
			if (
				preview.folderAhead === projectFolder &&
				(error as Error).name === "InvalidStateError"
			)
				await deleteProjectFolder(projectFolder);
			unlock();
			throw error;
		}
	}

	/** Shows the photo as it was left, or as far as that is possible just now. */
	async #openFirst(): Promise<Size> {
		const { history } = this;
		for (let number = history.current; ; number--)
			try {
				const size = await this.#openPatiently(number);
				if (number < history.current) history.lookAt(number);
				return size;
			} catch (error) {
				if (!history.unstoredEdit(number)) throw error;
				logError(`Step ${number} of a photo can't be shown`, error);
				// A file that was made for it; whatever else is wrong may pass.
				if ((error as Error).name === "MissingFileError")
					history.giveUp(number);
			}
	}

	/**
	 * Shows a step. One that can't be drawn, a moment later neither, gets its picture first:
	 * whoever saw the photo without it would edit that, and lose the step.
	 */
	async #openPatiently(number: number, isFirst = true): Promise<Size> {
		try {
			return await this.#open(number);
		} catch (error) {
			const isGone = (error as Error).name === "MissingFileError";
			if (isGone || !this.history.unstoredEdit(number)) throw error;
			if (isFirst) {
				await new Promise((done) => setTimeout(done, restartMs));
				return this.#openPatiently(number, false);
			}
			this.history.storePictures();
			await this.history.whenStored();
			return this.#open(number);
		}
	}

	/** Tells how many pixels the screen has for the photo, more of them when it is zoomed. */
	async showAt(width: number, height: number): Promise<void> {
		this.preview.setLimit(Math.ceil(width), Math.ceil(height));
		await this.#refine();
	}

	/** Has as many of the photo's pixels shown as there is room for: of a part, few were there. */
	#refine(shown: Promise<unknown> = Promise.resolve()): Promise<void> {
		this.#refined = shown.then(
			() =>
				this.#readFiner().catch((error) => {
					if (!this.isClosed) logWarning("The photo stays coarse", error);
				}),
			() => {},
		);
		return this.#refined;
	}

	async #readFiner(): Promise<void> {
		const { current } = this.history;
		if (!(await this.preview.calls.isCoarse())) return;
		// Its pixels are only there when it is stored.
		await this.history.whenDrawn();
		if (this.history.current === current)
			await this.preview.calls.refine(this.#nameOf(current));
	}

	/**
	 * The photo without what the open tool tries, or after an edit, at the size of the screen:
	 * whoever looks for something in it needs all of these pixels.
	 */
	async picture(edit?: PhotoEdit): Promise<ImageBitmap> {
		await this.#refined;
		return this.#drawing.enqueueSerialTask(() =>
			this.preview.calls.picture(edit),
		);
	}

	/**
	 * What fits into the place that a mask covers, also after what the open tool tries: a patch
	 * at the photo's full size. `mask` is the path of a file; nothing when that is empty. Where
	 * what lies around is known, the thing's shadow goes with it, and no other thing is copied.
	 * Letters are filled with what lies right beside them.
	 */
	async fill(
		mask: string,
		around?: Surroundings,
		isLetters = false,
	): Promise<Filling | undefined> {
		const tried = this.#tried ? [this.#tried.edit] : [];
		const path = this.workPath("filling.png");
		const people = await peopleIn(
			() => facesOf(this),
			() => this.picture(),
		);
		const others = around ? { faces: [], ...people, ...around } : people;
		return this.history.fill(
			mask,
			path,
			tried,
			this.size.value,
			others,
			isLetters,
		);
	}

	/** The one that is shown. */
	get step(): EditStep {
		return this.history.step;
	}

	/** Remembers that something was found out about a step's picture, if it is still there. */
	noteAnalysis(step: EditStep, analysis: Analysis): void {
		this.history.noteAnalysis(step, analysis);
	}

	get canUndo(): ValueNotifier<boolean> {
		return this.history.canUndo;
	}

	get canRedo(): ValueNotifier<boolean> {
		return this.history.canRedo;
	}

	/** Shows what looks would do, in place of what the open tool tried before. */
	tryLooks(looks: readonly Pass[]): void {
		this.tryEdit(looks.length ? { looks } : undefined);
	}

	/** The same for a change of its pixels. */
	tryRetouch(change: Retouch | false): void {
		this.tryEdit(change ? { looks: [], retouch: [change] } : undefined);
	}

	/** The same for any change; a tool may show something else of it than it will make. */
	tryEdit(edit: PhotoEdit | undefined, shown = edit): void {
		this.#try(edit && { edit, shown: shown ?? edit, asked: edit }, shown);
	}

	/**
	 * The same for what a tool does by itself: ✓ keeps it, but who only looks in and turns away
	 * gets what they have asked for.
	 */
	offerEdit(edit: PhotoEdit, shown = edit, asked?: PhotoEdit): void {
		this.#try({ edit, shown, asked }, shown);
	}

	#try(tried: Tried | undefined, shown?: PhotoEdit): void {
		// What comes after the end of its tool would be seen, and never be kept.
		if (!this.toolbox.open.value) return;
		const edit = tried?.edit;
		this.#tried = tried;
		this.#isTrialChanged.value = edit !== undefined;
		void this.#show(shown);
	}

	/** The user turns to another app, which may end this one: what going back keeps is there again. */
	readonly #noteTried = (): void => {
		const { open, isKeptOnLeave } = this.toolbox;
		const edit = this.#tried?.asked;
		if (document.hidden && open.value && edit && isKeptOnLeave)
			this.history.noteAhead(open.value.name, edit);
		else this.history.forgetAhead();
	};

	/** The photo shows what was tried last. */
	whenShown(): Promise<void> {
		return this.#showing;
	}

	/**
	 * What the open tool takes long for. The picture shows how far it is and a way to cancel
	 * it; it ends with the tool. Gives nothing when it was cancelled or has failed: the user
	 * knows why, and the panel goes on saying what a `UserMessageError` says.
	 */
	async work<Result>(
		title: string,
		work: (control: JobControl) => Promise<Result>,
	): Promise<Result | undefined> {
		if (!this.toolbox.open.value) return undefined;
		return this.jobs.workForTool(title, work);
	}

	/**
	 * A new place for a file that the open tool's edit names, such as a mask. What lies there
	 * stays until the edit is stored at its full size, also when the app is closed before.
	 */
	workPath(name: string): string {
		return `${workFolder(this.projectFolder)}${Date.now()}_${name}`;
	}

	/**
	 * While a finger holds the photo: as it was before all edits, or before the open tool. Resolves
	 * when that is shown.
	 */
	async showBefore(isHeld: boolean): Promise<void> {
		const { calls } = this.preview;
		if (!isHeld) await this.#show(this.#tried?.shown);
		else if (this.#tried) await this.#show(undefined);
		else
			await this.#drawing
				.enqueueSerialTask(() => calls.peek(this.#firstName))
				.catch(() => {});
	}

	/** Shows the last of all that a finger asks for while the engine draws. */
	#show(edit: PhotoEdit | undefined): Promise<void> {
		const isDrawing = this.#wanted !== undefined;
		this.#wanted = { edit };
		if (!isDrawing) this.#showing = this.#showWanted();
		return this.#showing;
	}

	async #showWanted(): Promise<void> {
		while (this.#wanted) {
			const { edit }: { edit?: PhotoEdit } = this.#wanted;
			const size = await this.#drawing
				.enqueueSerialTask(() => this.preview.calls.show(edit))
				.catch(() => undefined);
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
		return this.#goTo(this.history.current - 1);
	}

	redo(): Promise<void> {
		return this.#goTo(this.history.current + 1);
	}

	/** The photo as a file for others; gives its path. */
	exportPhoto(): Promise<string> {
		return this.history.finish(this.size.value);
	}

	/** Makes an edit a step of its own. Resolves when the photo shows it. */
	async addStep(
		tool: Feature,
		edit: StepEdit,
		made?: number,
		onto = this.history.current,
	): Promise<void> {
		const isOnShown = onto === this.history.current && edit.after === undefined;
		const number = this.history.add(tool, edit, made, onto);
		// A tool that opens before it is drawn is for the photo as it is now.
		if (isOnShown)
			this.#tellStep(partsOf(edit).reduce(sizeAfter, this.#stepSize));
		await this.#showStep(number, () =>
			isOnShown
				? this.preview.calls.apply(partsOf(edit), this.#nameOf(number))
				: this.#draw(number),
		);
	}

	/** A small picture of the photo, when its own would take much memory to be shown. */
	async smallCopy(): Promise<string | undefined> {
		const { width, height } = this.size.value;
		if (width * height < mostPixelsBeside) return undefined;
		const path = this.workPath("small.jpg");
		await this.preview.calls.writeCover(localBase + path, innerWidth * 2);
		return localFileExists(path) ? path : undefined;
	}

	/** Why the last step could not be stored; undefined while all are. */
	get saveError() {
		return this.history.saveError;
	}

	/** Done when all steps are stored, or noted if the photo is opened again before. */
	async close(): Promise<void> {
		this.isClosed = true;
		document.removeEventListener("visibilitychange", this.#noteTried);
		this.history.forgetAhead();
		leaveProject(this.projectFolder, () => this.history.leavePictures());
		this.toolbox.drop();
		this.jobs.close();
		// Home shows it at once; the large pictures of the last steps may take a while.
		try {
			await this.#writeCover();
			await this.history.close();
		} finally {
			this.preview.end();
			this.unlock();
		}
	}

	async #writeCover(): Promise<void> {
		const path = `${localBase}${this.projectFolder}cover.jpg`;
		await this.#drawing
			.enqueueSerialTask(() => this.preview.calls.writeCover(path, coverWidth))
			.catch((error) => logError("A photo has no new cover", error));
	}

	#begin(tool: Feature): Trial {
		return {
			isChanged: this.#isTrialChanged,
			withdrawOffer: () => this.tryEdit(this.#tried?.asked),
			isDear: () => isResult(this.#tried?.edit),
			leaveWork: () => this.jobs.leaveToolWork(),
			keep: async () => {
				const edit = this.#tried?.edit;
				this.#endTrial();
				if (!edit) return;
				// The photo shows it already: nobody has to wait.
				void this.addStep(tool, edit).catch(() => {});
			},
			drop: async () => {
				this.#endTrial();
				await this.#show(undefined);
			},
		};
	}

	#endTrial(): void {
		this.jobs.endToolWork();
		this.#tried = undefined;
		this.#isTrialChanged.value = false;
	}

	async #goTo(number: number): Promise<void> {
		if (!this.history.goTo(number)) return;
		await this.#showStep(number, () => this.#open(number));
	}

	async #showStep(number: number, show: () => Promise<Size>): Promise<void> {
		const shown = this.#drawing.enqueueSerialTask(show);
		void this.#refine(shown);
		const size = await shown;
		if (this.history.current === number) this.#tellStep(size);
	}

	#tellStep(size: Size): void {
		this.#stepSize = size;
		this.#tellSize(size);
	}

	/** Shows a step, which is worked out again where nothing else is left of it. */
	async #open(number: number): Promise<Size> {
		const { calls } = this.preview;
		const edit = this.history.unstoredEdit(number);
		try {
			return await calls.open(this.#nameOf(number), edit ? "held" : "file");
		} catch (error) {
			if (!edit) throw error;
		}
		return this.#draw(number);
	}

	/** Shows what the edits of a step, and of those before it, make of the last picture that is there. */
	#draw(number: number): Promise<Size> {
		const { number: from, edits } = this.history.wayTo(number);
		const [name, fromName] = [number, from].map((at) => this.#nameOf(at));
		return this.preview.calls.apply(edits, name as string, fromName);
	}

	async #openAgain(): Promise<void> {
		try {
			await this.#open(this.history.current);
			await this.#show(this.#tried?.shown);
		} catch (error) {
			logError("The photo can't be shown again", error);
		}
	}

	/** The engine knows each step by the place of its picture, also before that is there. */
	#nameOf(number: number): string {
		return number ? localBase + this.history.pathOf(number) : this.#firstName;
	}
}
