import { jobStatus, tooManyJobs } from "../../protocol/jobs.ts";
import { storeIsClosed } from "../../protocol/uploads.ts";
import { welcomeGift } from "../account/accountFlow.ts";
import { currentAccount, isSignedIn } from "../backend/account/account.ts";
import { LoginRequiredError } from "../backend/account/accountErrors.ts";
import { CloudFunctionException } from "../backend/callCloudFunction.ts";
import { configureRemoteConfig } from "../backend/remoteConfig/remoteConfig.ts";
import { isWithoutConnection, pause } from "../backend/storage/uploadFile.ts";
import { appStrings } from "../l10n/appStrings.ts";
import { DiskFullError, isDiskFull } from "../platform/files/fileErrors.ts";
import { localFileExists } from "../platform/files/localFiles.ts";
import { logWarning } from "../platform/log/appLog.ts";
import { ValueNotifier } from "../platform/notifier.ts";
import { agreeToPrice } from "../store/credits/agreeToPrice.ts";
import { jobPrice } from "../store/credits/jobPrice.ts";
import { passGate } from "../store/credits/passGate.ts";
import { isSelling } from "../store/plan/premium.ts";
import { handleProcessUiError } from "../ui/process/processUi.ts";
import { UserMessageError } from "../ui/process/uiErrors.ts";
import type { AppJob, JobState } from "./appJob.ts";
import { ExportEndTime } from "./exportEndTime.ts";
import { featureLabel } from "./featureLabel.ts";
import type { Job, JobStage } from "./job.ts";
import { JobError } from "./jobError.ts";
import { callOff } from "./steps/callOff.ts";
import { fetchResult } from "./steps/fetchResult.ts";
import { placeResult } from "./steps/placeResult.ts";
import { sendJob } from "./steps/sendJob.ts";
import {
	answerJob,
	callOffJob,
	moveJob,
	storedJob,
	storedJobs,
} from "./storedJobs.ts";

/** The share of the ring that an upload fills. */
const uploadShare = 0.15;
const retryMs = 3000;
/** An operator has to do something first. */
const longRetryMs = 60_000;

const stageOf = (state: JobState | undefined): JobStage =>
	state === "sending" ? "here" : "away";

/**
 * Brings a stored job to its end, step by step. Every tab does so; what must happen once
 * is done by the one that comes first, and taken up by another one when that is closed.
 */
export class JobWork implements Job {
	readonly progress = new ValueNotifier(0);
	readonly endTime = new ExportEndTime();
	readonly stage = new ValueNotifier<JobStage>("here");
	isSpent = false;
	#hasTold = false;
	#isTriedAgain = false;
	/** Where something has kept it from going on, until it gets further than it has been. */
	#heldIn: JobState | undefined;
	#furthest = 0;

	constructor(private readonly begun: AppJob) {
		void this.#run();
	}

	/** As it stands now; nothing once it is over. */
	get job(): AppJob | undefined {
		return storedJob(this.purpose);
	}

	get purpose(): string {
		return this.begun.jobId;
	}

	get title(): string {
		return featureLabel(this.begun.featureName);
	}

	get picture(): string | undefined {
		return Object.values(this.begun.files)[0]?.path;
	}

	cancel = (): void => {
		void callOffJob(this.purpose);
	};

	placeAgain = (): void => {
		this.#isTriedAgain = false;
		void moveJob(this.purpose, "failed", {
			state: "stored",
			failure: undefined,
		});
	};

	async #run(): Promise<void> {
		for (let job = this.job; job; job = this.job) {
			const { state } = job;
			const moved = new AbortController();
			const stop = storedJobs.listen(() => {
				if (this.job?.state !== state) moved.abort();
			});
			try {
				await this.#step(job, moved.signal);
			} catch (error) {
				if (!moved.signal.aborted)
					await this.#meet(error, job, moved.signal).catch((error) => {
						// Nobody can be asked anything just now, such as without a connection.
						logWarning(`Job ${job.jobId} waits`, error);
						return pause(retryMs, moved.signal);
					});
			} finally {
				stop();
			}
		}
	}

	#step(
		{ jobId, state, failure, outputPath }: AppJob,
		signal: AbortSignal,
	): Promise<void> {
		const result = localFileExists(outputPath) ? outputPath : undefined;
		this.isSpent = false;
		if (state !== this.#heldIn)
			this.stage.value =
				failure !== undefined ? { failure, result } : stageOf(state);
		if (state === "sending")
			return sendJob(jobId, signal, (share) =>
				this.#report(share * uploadShare),
			);
		if (state === "working")
			return fetchResult(jobId, signal, ({ progress, is_spent }) => {
				this.isSpent = is_spent === true && this.begun.price !== 0;
				this.#report(uploadShare + progress * (1 - uploadShare));
			});
		if (state === "stored") return placeResult(jobId, signal);
		if (state === "unwanted") return callOff(jobId, signal);
		// Until the user has read why.
		return whenAborted(signal);
	}

	#orderAgain(job: AppJob, price = job.price): Promise<void> {
		const orderId = crypto.randomUUID();
		return answerJob(job, { state: "sending", orderId, price });
	}

	#report(share: number): void {
		this.progress.value = share;
		const { job } = this;
		if (job?.state === this.#heldIn && share > this.#furthest) {
			this.#heldIn = undefined;
			this.stage.value = stageOf(job?.state);
		}
		this.#furthest = Math.max(this.#furthest, share);
		this.endTime.onExportProgress(share);
	}

	#hold(stage: JobStage, state: JobState): void {
		this.stage.value = stage;
		this.#heldIn = state;
	}

	/** What may pass is tried again; the user is told of everything else. */
	async #meet(error: unknown, job: AppJob, signal: AbortSignal): Promise<void> {
		const { jobId, state, featureName } = job;
		if (error instanceof LoginRequiredError) {
			this.stage.value = "signedOut";
			this.#heldIn = undefined;
			await whenSignedIn(signal);
			return;
		}
		if (isDiskFull(error)) {
			if (!this.#hasTold) void handleProcessUiError(new DiskFullError(error));
			this.#hasTold = true;
			await whenThereMayBeRoom(signal);
			return;
		}
		if (isHeldBack(error)) {
			this.#hold("heldBack", state);
			await pause(longRetryMs, signal);
			return;
		}
		const end = error instanceof JobError ? error.status : undefined;
		// What was there when it began may have been spent on another phone.
		const isShort = end === jobStatus.shortOfCredits;
		if (isShort && isSelling() && (await passGate(featureName, job.price)))
			return this.#orderAgain(job);
		if (end === jobStatus.dearer && (await hasNewPrice(job))) {
			const price = await agreeToPrice(job.route, job.seconds);
			return price === undefined
				? answerJob(job, { state: "unwanted" })
				: this.#orderAgain(job, price);
		}
		// An engine may have been ended while it put the result in place.
		if (isWithoutConnection(error)) this.#hold("unconnected", state);
		const isFirst = state === "stored" && !this.#isTriedAgain;
		this.#isTriedAgain ||= isFirst;
		if (isFirst || isWithoutConnection(error) || isRefused(error)) {
			await pause(retryMs, signal);
			return;
		}
		void handleProcessUiError(error);
		const failure =
			error instanceof UserMessageError
				? error.message
				: appStrings.somethingWentWrong;
		await moveJob(jobId, state, { state: "failed", failure });
	}
}

/** The operator has changed the prices since this device has asked for them. */
async function hasNewPrice({ route, seconds, price }: AppJob) {
	await configureRemoteConfig();
	return welcomeGift() > 0 && jobPrice(route, seconds) > (price ?? 0);
}

const whenAborted = (signal: AbortSignal) =>
	new Promise<void>((done) => {
		if (signal.aborted) done();
		signal.addEventListener("abort", () => done());
	});

/**
 * Resolves when something was deleted, or when the user comes back, who may have made room
 * elsewhere. Until then a result would only be fetched in vain, and the user may pay for that.
 */
async function whenThereMayBeRoom(signal: AbortSignal): Promise<void> {
	const back = new AbortController();
	const look = () => document.hidden || back.abort();
	document.addEventListener("visibilitychange", look);
	const over = AbortSignal.any([signal, back.signal]);
	const usage = async () => (await navigator.storage.estimate()).usage ?? 0;
	// What was begun of the file goes first.
	await pause(retryMs, over);
	const whenFull = await usage();
	while (!over.aborted && (await usage()) >= whenFull)
		await pause(retryMs, over);
	document.removeEventListener("visibilitychange", look);
}

/** Resolves when somebody else is signed in than now. */
async function whenSignedIn(signal: AbortSignal): Promise<void> {
	await new Promise<void>((done) => {
		const stop = currentAccount.listen(() => {
			if (isSignedIn()) end();
		});
		const end = () => {
			stop();
			signal.removeEventListener("abort", end);
			done();
		};
		signal.addEventListener("abort", end);
	});
}

/** The server's store lets no page have what it keeps. */
const isHeldBack = (error: unknown) =>
	error instanceof CloudFunctionException && error.code === storeIsClosed;

/** The user has so many jobs already that this one has to wait here. */
const isRefused = (error: unknown) =>
	error instanceof CloudFunctionException && error.code === tooManyJobs;
