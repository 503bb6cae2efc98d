import {
	covers,
	type FollowedFaces,
	type Span,
} from "../../../../engine/models/filmFaces/faceTrails.ts";
import type { Job } from "../../../jobs/job.ts";
import { appStrings } from "../../../l10n/appStrings.ts";
import { followFaces } from "../../../native/modelEngine.ts";
import { Notifier } from "../../../platform/notifier.ts";
import {
	faceBlurConfigOf,
	isEverybody,
} from "../../../project/clips/faceBlurConfig.ts";
import type { ProjectState } from "../../../project/projectDocument.ts";
import { isPicture, type TimelineItem } from "../../../project/timelineItem.ts";
import { handleProcessUiError } from "../../../ui/process/processUi.ts";
import { JobCancelledError } from "../../../ui/process/uiErrors.ts";
import type { EditorJobs } from "../../jobs/editorJobs.ts";
import {
	facesKey,
	followedFaces,
	noteFaces,
	storeFaces,
} from "../faces/knownFaces.ts";
import { ItemFiles } from "../sync/itemFiles.ts";
import { turnsForFaces } from "../timeline/goesAlong/hiddenFaces.ts";
import { usedSourceSeconds } from "../timeline/times/clipSpeed.ts";
import { sourceSecAt } from "../timeline/times/filmPart.ts";

/** A little more than what is used: who trims a clip does not wait again. */
const roomSec = 2;

/** The part of a clip's film in which faces have to be known. */
function neededSpan(item: TimelineItem): Span {
	const { contentDurationSec: end } = item;
	const start = sourceSecAt(item, 0);
	const config = faceBlurConfigOf(item);
	const pointed = [
		...(config?.targetFaces ?? []),
		...(config?.shownFaces ?? []),
	].map((face) => (isEverybody(face) ? start : (face.time ?? start)));
	const from = Math.min(start, ...pointed);
	const to = Math.max(start + usedSourceSeconds(item), ...pointed);
	// Lengths are rounded: the last picture may come later than the end.
	return [Math.max(0, from), to > end - roomSec ? end + 0.5 : to];
}

const faceJobs = "faces ";

export const isFaceJob = ({ purpose }: Pick<Job, "purpose">) =>
	purpose.startsWith(faceJobs);

interface Work {
	span: Span;
	done: Promise<void>;
	end: () => void;
}

/** Follows the faces of the clips whose faces are blurred, beside the editing. */
export class FilmFaces extends Notifier {
	/** By what names what is known of their faces. */
	readonly #works = new Map<string, Work>();
	/** Not tried again by itself: the user has cancelled it, or knows why it failed. */
	readonly #stopped = new Set<string>();
	readonly #files: ItemFiles;
	/** The clip of an open tool, and the moment of its source that is in sight. */
	#watched?: { clip: TimelineItem; sourceSec: number };

	constructor(
		private readonly projectFolder: string,
		private readonly jobs: EditorJobs,
		private readonly project: () => ProjectState,
	) {
		super();
		this.#files = new ItemFiles(projectFolder);
	}

	/** Begins with what is not known yet, and ends what nobody needs any more. */
	follow(): void {
		const needed = new Set<string>();
		const { videoClips, videoOverlayClips } = this.project();
		const all = [...videoClips, ...videoOverlayClips];
		const blurred = all.filter(faceBlurConfigOf);
		for (const clip of [...blurred, this.#watched?.clip]) {
			const path = clip && !isPicture(clip) && this.#files.mediaPath(clip);
			const content = path && facesKey(clip, path);
			if (!content) continue;
			needed.add(content);
			const span = neededSpan(clip);
			const work = this.#works.get(content);
			if (work && work.span[0] <= span[0] && work.span[1] >= span[1]) continue;
			if (covers(followedFaces(content), span) || this.#stopped.has(content))
				continue;
			work?.end();
			this.#begin(path, content, span, turnsForFaces(clip));
		}
		for (const [content, { end }] of this.#works)
			if (!needed.has(content)) end();
	}

	/** For an open tool: the faces in sight come first. Ends with what is returned. */
	watch(clip: TimelineItem, sourceSec: number): () => void {
		const watched = { clip, sourceSec };
		this.#watched = watched;
		this.tryAgain();
		return () => {
			if (this.#watched === watched) this.#watched = undefined;
			this.follow();
		};
	}

	isFollowing(content: string): boolean {
		return this.#works.has(content);
	}

	/** Whether the search has ended before its end: it takes somebody to begin it again. */
	hasGivenUp(content: string): boolean {
		return this.#stopped.has(content);
	}

	tryAgain(): void {
		this.#stopped.clear();
		this.follow();
		this.notify();
	}

	/** Resolves when all faces are known that have to be blurred; fails when they can't be. */
	async whenKnown(signal?: AbortSignal): Promise<void> {
		this.tryAgain();
		const cancelled = new Promise<void>((resolve) =>
			signal?.addEventListener("abort", () => resolve()),
		);
		const works = [...this.#works.values()].map(({ done }) => done);
		await Promise.race([Promise.all(works), cancelled]);
		signal?.throwIfAborted();
	}

	#begin(path: string, content: string, span: Span, turns: number): void {
		const purpose = faceJobs + content;
		const isFirst = !followedFaces(content).spans.length;
		const tell = (faces: FollowedFaces) => {
			noteFaces(content, faces);
			this.notify();
		};
		const run = this.jobs.run({
			title: appStrings.lookingForFaces,
			purpose,
			work: async ({ signal, onProgress }) => {
				const seenSec = this.#watched?.sourceSec ?? span[0];
				const faces = await followFaces(path, span, seenSec, {
					turns,
					signal,
					onProgress,
					// What is known already stays until there is more.
					onFollowed: (faces) => {
						if (isFirst && !signal.aborted) tell(faces);
					},
				});
				signal.throwIfAborted();
				tell(faces);
				await storeFaces(content, this.projectFolder);
				return true;
			},
		});
		const work: Work = {
			span,
			end: () => {
				this.#works.delete(content);
				this.jobs.cancel(purpose);
			},
			done: run.then((isDone) => {
				if (!isDone) throw new JobCancelledError("Faces are not followed.");
			}),
		};
		this.#works.set(content, work);
		const finish = () => {
			const isCurrent = this.#works.get(content) === work;
			if (isCurrent) this.#works.delete(content);
			return isCurrent;
		};
		work.done.then(
			() => {
				if (finish()) this.notify();
			},
			(error) => {
				if (!finish()) return;
				this.#stopped.add(content);
				this.notify();
				if (!(error instanceof JobCancelledError))
					void handleProcessUiError(error);
			},
		);
	}
}
