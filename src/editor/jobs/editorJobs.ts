import { ExportEndTime } from "../../jobs/exportEndTime.ts";
import type { Job, JobStage } from "../../jobs/job.ts";
import { appStrings } from "../../l10n/appStrings.ts";
import { ValueNotifier } from "../../platform/notifier.ts";
import { say, sayIfLong } from "../../ui/overlay/said.ts";
import { handleProcessUiError } from "../../ui/process/processUi.ts";

export interface JobControl {
	/** Aborts when the user cancels, the editor closes or a newer job takes its place. */
	signal: AbortSignal;
	/** From 0 to 1. */
	onProgress: (progress: number) => void;
}

interface JobRequest<Result> {
	/** What the user reads while it runs, such as "Stabilize". */
	title: string;
	/** What it is for, such as "stabilize clip_3": a newer job for the same ends it. */
	purpose: string;
	work: (control: JobControl) => Promise<Result>;
}

/** What the open tool waits for, among the jobs. */
const toolWork = "open tool";

const left = new DOMException("The tool was left", "AbortError");

/** The user has left the tool, and not cancelled its work: what others do for it may go on. */
export const isLeft = ({ reason }: AbortSignal): boolean => reason === left;

/**
 * What takes longer than a moment and does not hold up the user. A job only works its
 * result out; whoever asked for it then puts it in place as one edit, if it is still
 * wanted there.
 */
export class EditorJobs {
	readonly running = new ValueNotifier<readonly Job[]>([]);
	readonly #endings = new WeakMap<Job, AbortController>();
	#isClosed = false;
	/** How many have not done what was wanted of them, as the user knows. */
	failures = 0;

	constructor(
		/** Shows why the open tool can't do its work. */
		private readonly explain?: (reason: string) => void,
	) {}

	/** Nothing when the job was cancelled, or the editor is closed; fails as the work does. */
	async run<Result>({
		title,
		purpose,
		work,
	}: JobRequest<Result>): Promise<Result | undefined> {
		if (this.#isClosed) return undefined;
		this.cancel(purpose);
		const ending = new AbortController();
		const { signal } = ending;
		const progress = new ValueNotifier(0);
		const endTime = new ExportEndTime();
		const job: Job = {
			title,
			purpose,
			progress,
			endTime,
			stage: new ValueNotifier<JobStage>("here"),
			isAwaited: purpose === toolWork,
			cancel: () => ending.abort(),
		};
		this.#endings.set(job, ending);
		this.running.value = [...this.running.value, job];
		const news = sayIfLong(title);
		const leave = () => {
			news.cancel();
			this.running.value = this.running.value.filter((other) => other !== job);
		};
		signal.addEventListener("abort", leave);
		try {
			const result = await work({
				signal,
				onProgress: (done) => {
					if (signal.aborted) return;
					progress.value = done;
					endTime.onExportProgress(done);
				},
			});
			if (signal.aborted) return undefined;
			if (news.cancel()) say(`${title}: ${appStrings.done}`);
			return result;
		} catch (error) {
			if (signal.aborted) return undefined;
			this.failures++;
			throw error;
		} finally {
			leave();
		}
	}

	/**
	 * What the open tool takes long for. Gives nothing when it has failed, or as soon as it is
	 * cancelled: the user knows why.
	 */
	async workForTool<Result>(
		title: string,
		work: JobRequest<Result>["work"],
	): Promise<Result | undefined> {
		try {
			return await this.run({
				title,
				purpose: toolWork,
				work: (control) => Promise.race([work(control), whenAborted(control)]),
			});
		} catch (error) {
			await handleProcessUiError(error, this.explain);
			return undefined;
		}
	}

	isRunning(purpose: string): boolean {
		return this.running.value.some((job) => job.purpose === purpose);
	}

	get isToolWorking(): boolean {
		return this.isRunning(toolWork);
	}

	/** The tool is closed. */
	endToolWork(): void {
		this.cancel(toolWork);
	}

	/** The tool is closed, and what the server does for it goes on. */
	leaveToolWork(): void {
		for (const job of this.running.value)
			if (job.purpose === toolWork) this.#endings.get(job)?.abort(left);
	}

	/** Ends the job with this purpose, if one runs. */
	cancel(purpose: string): void {
		for (const job of this.running.value)
			if (job.purpose === purpose) job.cancel();
	}

	close(): void {
		this.#isClosed = true;
		for (const job of this.running.value) job.cancel();
	}
}

const whenAborted = ({ signal }: JobControl) =>
	new Promise<undefined>((done) =>
		signal.addEventListener("abort", () => done(undefined)),
	);
