import { afterFrame } from "../../platform/afterFrame.ts";
import {
	copyLocalFile,
	localFileExists,
	openLocalFile,
	writeLocalFile,
} from "../../platform/files/localFiles.ts";
import { logError, logWarning } from "../../platform/log/appLog.ts";
import { Notifier, ValueNotifier } from "../../platform/notifier.ts";
import { isPageTouched } from "../../platform/touchedPage.ts";
import {
	type ProjectDocument,
	type ProjectState,
	snapshotProjectDocument,
} from "../projectDocument.ts";
import {
	forgetNotedChanges,
	noteChange,
	readNotedChanges,
} from "./notedChanges.ts";
import {
	canStep,
	changeHistory,
	currentSnapshot,
	emptyProjectHistory,
	type HistoryChange,
	insertSnapshot,
	type ProjectHistory,
} from "./projectHistory.ts";
import {
	decodeProjectHistory,
	encodeProjectHistory,
	versionIn,
} from "./projectHistoryFile.ts";
import { unreadableCopyOf } from "./unreadableHistory.ts";

const frameMs = 17;

/** Of the projects that are open in this tab, by their folders. */
export const openHistories = new Map<string, ProjectStateManager>();

/**
 * The file holds all steps of a project, up to several megabytes: it is written when the
 * user pauses and touches nothing, at the latest after some seconds. Until then each change is noted.
 */
const pauseMs = 1000;
const longestWaitMs = 8000;

/** What could not be written may find room again. */
const retryMs = 2000;

export function projectStateFilePath(projectFolder: string): string {
	return `${projectFolder}proc/project_state.json`;
}

/** Of the history as its file has it: another one with every edit. */
export async function storedVersion(
	projectFolder: string,
): Promise<number | undefined> {
	const path = projectStateFilePath(projectFolder);
	if (!localFileExists(path)) return undefined;
	return versionIn(await openLocalFile(path));
}

/**
 * Owns the undo history of one open project and keeps its file up to date. It tells
 * its listeners when the current snapshot changed by undo, redo or loading. Once it is
 * closed it takes no more edits, so that nothing late lands in another project.
 */
export class ProjectStateManager extends Notifier {
	readonly canUndoProject = new ValueNotifier(false);
	readonly canRedoProject = new ValueNotifier(false);
	/** Why the last save failed; undefined while all edits are stored. */
	readonly saveError = new ValueNotifier<unknown>(undefined);
	/** Tells when the file is being written: what else is kept of the project can go along. */
	readonly saves = new Notifier();
	/** The copy of a history that could not be read, where the project isn't as it was left. */
	unreadableCopy?: string;

	readonly #folder: string;
	readonly #path: string;
	#history = emptyProjectHistory();
	#closed = false;
	#mayWrite = true;
	#unsaved = false;
	#saving?: Promise<void>;
	#nextSave?: { timer: number; latest: number };
	/** Changes that are noted once the page has shown them. */
	#unnoted: { version: number; change: HistoryChange }[] = [];

	constructor(projectFolder: string) {
		super();
		this.#folder = projectFolder;
		this.#path = projectStateFilePath(projectFolder);
		openHistories.set(projectFolder, this);
		document.addEventListener("visibilitychange", this.#leave);
		window.addEventListener("pagehide", this.#leave);
	}

	get history(): ProjectHistory {
		return this.#history;
	}

	get currentProjectSnapshot(): ProjectDocument | undefined {
		return currentSnapshot(this.#history);
	}

	/** Reads the stored history; false when there is none that can be read. */
	async loadProjectState(): Promise<boolean> {
		const stored = await this.#readFile();
		this.#replace(
			await this.#withNotedChanges(stored ?? emptyProjectHistory()),
		);
		if (stored) this.notify();
		return stored !== undefined || this.currentProjectSnapshot !== undefined;
	}

	/** Records an edit as an undo step, unless it changed nothing. */
	pushProjectSnapshot(document: ProjectDocument): void {
		this.#change({ step: document });
	}

	/**
	 * Adds a step after the one at `index` for what was made beside the editing (see
	 * `insertSnapshot`). Resolves when it is stored.
	 */
	async insertStep(
		index: number,
		label: string,
		change: (step: ProjectState) => ProjectState,
	): Promise<void> {
		const step = this.#history.snapshots[index];
		if (this.#closed || !step) throw new Error(`No step ${index} to add to`);
		const document = snapshotProjectDocument(change(step), label);
		this.#replace(insertSnapshot(this.#history, index, document, change));
		await this.whenStored();
	}

	/** Resolves when everything recorded so far is stored; fails when it can't be. */
	async whenStored(): Promise<void> {
		await this.saveProjectState();
		if (this.saveError.value) throw this.saveError.value;
	}

	/** For a switch that no undo takes back: it holds in all steps. */
	setMutedInAllSteps(isMuted: boolean): void {
		if (this.currentProjectSnapshot) this.#change({ isMuted });
	}

	/** Gives up all steps but the one that is shown. Resolves when that is stored, or can't be. */
	async forgetOtherSteps(): Promise<void> {
		const step = this.currentProjectSnapshot;
		if (this.#closed || !step) return;
		const version = this.#history.version + 1;
		const alone = { snapshots: [step], historyIndex: 0 };
		this.#replace({ ...this.#history, ...alone, version });
		await this.saveProjectState();
	}

	undoProjectState(): ProjectDocument | undefined {
		return this.#move(-1);
	}

	stepForwardInEdits(): ProjectDocument | undefined {
		return this.#move(1);
	}

	/** Resolves when everything recorded so far is stored, or could not be. */
	saveProjectState(): Promise<void> {
		clearTimeout(this.#nextSave?.timer);
		this.#nextSave = undefined;
		this.#unsaved = true;
		this.#saving ??= this.#write().finally(() => {
			this.#saving = undefined;
		});
		return this.#saving;
	}

	/** Stores what is left to store and ends; later edits are ignored. */
	async close(): Promise<void> {
		this.#closed = true;
		if (openHistories.get(this.#folder) === this)
			openHistories.delete(this.#folder);
		document.removeEventListener("visibilitychange", this.#leave);
		window.removeEventListener("pagehide", this.#leave);
		this.#leave();
		await this.#saving;
	}

	override toString(): string {
		return `ProjectStateManager(index: ${this.#history.historyIndex}, snapshots: ${this.#history.snapshots.length}, canUndo: ${this.canUndoProject.value}, canRedo: ${this.canRedoProject.value})`;
	}

	#move(move: 1 | -1): ProjectDocument | undefined {
		if (!this.#change({ move })) return undefined;
		this.notify();
		return this.currentProjectSnapshot;
	}

	/** Whether the change made a difference. */
	#change(change: HistoryChange): boolean {
		const history = changeHistory(this.#history, change);
		if (this.#closed || history === this.#history) return false;
		this.#replace(history);
		if (!this.#unnoted.length) afterFrame(this.#note);
		this.#unnoted.push({ version: history.version, change });
		this.#saveSoon();
		return true;
	}

	#note = (): void => {
		for (const { version, change } of this.#unnoted)
			noteChange(this.#folder, version, change).catch((error) => {
				logWarning("An edit is not noted, so it is written at once", error);
				this.#saveNow();
			});
		this.#unnoted = [];
	};

	/** The user turns to another app, which may end this one. */
	#leave = (): void => {
		this.#note();
		this.#saveNow();
	};

	#saveSoon(pause = pauseMs): void {
		const now = performance.now();
		const latest = this.#nextSave?.latest ?? now + longestWaitMs;
		clearTimeout(this.#nextSave?.timer);
		const wait = Math.min(pause, latest - now);
		const save = () => {
			const mayWait = performance.now() < latest;
			if (mayWait && isPageTouched(pauseMs)) this.#saveSoon();
			else this.#saveNow();
		};
		this.#nextSave = { timer: window.setTimeout(save, wait), latest };
	}

	#saveNow = (): void => {
		if (this.#nextSave) void this.saveProjectState();
	};

	#replace(history: ProjectHistory): void {
		this.#history = history;
		this.canUndoProject.value = canStep(history, -1);
		this.canRedoProject.value = canStep(history, 1);
	}

	/** Lets the edit be shown first. Quick edits share one write. */
	async #write(): Promise<void> {
		while (this.#unsaved && this.#mayWrite) {
			await new Promise((resolve) => setTimeout(resolve, frameMs));
			this.#unsaved = false;
			const history = { ...this.#history, updatedAt: new Date() };
			this.#history = history;
			this.saves.notify();
			try {
				await writeLocalFile(this.#path, contentOf(history));
				this.saveError.value = undefined;
			} catch (error) {
				logError("ProjectStateManager: failed to save state", error);
				this.saveError.value = error;
				if (!this.#closed) this.#saveSoon(retryMs);
				continue;
			}
			this.#forgetStored(history);
		}
	}

	#forgetStored({ version }: ProjectHistory): void {
		forgetNotedChanges(this.#folder, version).catch((error) =>
			logWarning("Stored edits stay noted", error),
		);
	}

	async #readFile(): Promise<ProjectHistory | undefined> {
		if (!localFileExists(this.#path)) return undefined;
		try {
			const file = await openLocalFile(this.#path);
			const { history, damages, isAsLeft } = decodeProjectHistory(
				await file.text(),
			);
			if (!damages.length) return history;
			logError("ProjectStateManager: failed to load state", damages[0]);
			await this.#keepUnreadable(isAsLeft);
			return history.snapshots.length ? history : undefined;
		} catch (error) {
			logError("ProjectStateManager: failed to load state", error);
			await this.#keepUnreadable();
			return undefined;
		}
	}

	/** Makes happen again what the file does not hold yet. */
	async #withNotedChanges(stored: ProjectHistory): Promise<ProjectHistory> {
		let history = stored;
		const noted = await readNotedChanges(this.#folder, stored.version).catch(
			(error) => {
				logError("The noted edits can't be read", error);
				return [];
			},
		);
		for (const { version, change } of noted) {
			// After a gap, nobody knows along which steps it moved.
			if ("move" in change && version !== history.version + 1) continue;
			history = { ...changeHistory(history, change), version };
		}
		if (noted.length) this.#saveSoon();
		else this.#forgetStored(stored);
		return history;
	}

	/** The next save would replace the file, and with it all that may be rescued. */
	async #keepUnreadable(isAsLeft = false): Promise<void> {
		const copy = unreadableCopyOf(this.#path);
		try {
			await copyLocalFile(this.#path, copy);
			if (!isAsLeft) this.unreadableCopy = copy;
		} catch (error) {
			logError("ProjectStateManager: no copy, so no saving", error);
			this.#mayWrite = false;
			this.saveError.value = error;
		}
	}
}

/** The file's content, made while it is written, so that no long task holds up the page. */
function contentOf(history: ProjectHistory): ReadableStream<Uint8Array> {
	const pieces = encodeProjectHistory(history);
	return new ReadableStream({
		pull(controller) {
			const { done, value } = pieces.next();
			if (done) controller.close();
			else controller.enqueue(value);
		},
	});
}
