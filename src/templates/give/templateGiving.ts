/*
 * Turns the film of an open editor session into a template and publishes it. `give` makes the
 * preview, the media, the cover and the project's JSON in a temporary folder, uploads them one by
 * one, and only then calls the cloud function that publishes them. One random id ties together the
 * folder, the upload path and that call. Each run has its own abort signal, and `cancel` reaches
 * the current one through a shared field. The media are made only where their file is not there
 * yet, while the cover and the JSON are written on each run.
 */
import {
	previewName,
	projectName,
	soundOfClip,
	templateUploads,
	thumbnailName,
} from "../../../protocol/templates/templates.ts";
import {
	CloudFunctionException,
	callCloudFunction,
} from "../../backend/callCloudFunction.ts";
import { remoteConfigBool } from "../../backend/remoteConfig/remoteConfig.ts";
import { openStorageFile } from "../../backend/storage/storageFiles.ts";
import {
	isWithoutConnection,
	pause,
	uploadFile,
} from "../../backend/storage/uploadFile.ts";
import type { EditorSession } from "../../editor/video/session/editorSession.ts";
import { ItemFiles } from "../../editor/video/sync/itemFiles.ts";
import { appStrings } from "../../l10n/appStrings.ts";
import { extractAudio } from "../../media/ffmpeg/audioJobs.ts";
import type { CompositorController } from "../../native/compositorController.ts";
import { activeCompositorEngine } from "../../native/compositorEngine.ts";
import { howToEditFilms } from "../../native/filmSupport.ts";
import { logAnalyticsEvent } from "../../platform/analytics/logAnalyticsEvent.ts";
import {
	deleteLocalFile,
	localBase,
	localFileExists,
	openLocalFile,
	writeLocalFile,
} from "../../platform/files/localFiles.ts";
import { deleteLocalFolder } from "../../platform/files/localFolders.ts";
import { keepScreenOn } from "../../platform/keepScreenOn.ts";
import { ValueNotifier } from "../../platform/notifier.ts";
import { readProjectConfig } from "../../project/folders/projectFolders.ts";
import type { ProjectState } from "../../project/projectDocument.ts";
import { UserMessageError } from "../../ui/process/uiErrors.ts";
import { awaitAnswer } from "./awaitedAnswers.ts";
import {
	broughtSounds,
	givenFilm,
	type Replaceable,
	type SentMedia,
	shownFilm,
} from "./givenFilm.ts";
import { previewSettings } from "./previewSettings.ts";
import {
	pictureOfFilm,
	type SavingEngine,
	saveFilm,
	saveHeardSound,
	saveSeenClip,
	saveSeenPicture,
} from "./seenMedia.ts";

interface TemplateWishes {
	name: string;
	description: string;
	isPrivate: boolean;
	replaceable: Replaceable;
	/** Where the film looks best. */
	coverSec: number;
}

/** Phones that go from one network to another have none for so long. */
const betweenNetworksMs = 8000;

/**
 * A film on its way to others. What was made for it stays until `close`, so that another try,
 * with another name or for the user alone, only has to send it.
 */
export class TemplateGiving {
	/** From 0 to 1, while it is on its way. */
	readonly progress = new ValueNotifier<number | undefined>(undefined);
	/** All is sent, and somebody listens whose songs they are. */
	readonly isCheckingMusic = new ValueNotifier(false);
	/**
	 * It stays the same for the life of the object, so another `give` finds the folder of the one
	 * before and sends to the same place.
	 */
	readonly #tid = crypto.randomUUID();
	readonly #folder = `tmp/template_${this.#tid}/`;
	/**
	 * The replaceable clips that the preview in the folder was made for, sorted and joined.
	 */
	#shownChoice = "";
	#stop = new AbortController();

	constructor(private readonly session: EditorSession) {}

	/** Fails with an `AbortError` when it was cancelled. */
	async give(wishes: TemplateWishes): Promise<void> {
		// Asked before the screen is kept on and progress begins, so that failing here leaves
		// nothing to undo.
		const engine = activeCompositorEngine();
		if (!engine) throw new UserMessageError(howToEditFilms());
		const { project, playback, voiceEffects, filmFaces } = this.session;
		// An aborted controller stays aborted, so a new run after `cancel` needs a new one. It is
		// set before the first `await`, so `cancel` finds it from then on.
		this.#stop = new AbortController();
		const { signal } = this.#stop;
		const letScreenSleep = keepScreenOn();
		this.progress.value = 0;
		try {
			await playback.pause();
			const film = project.value;
			const { template, media } = givenFilm(
				film,
				this.#tid,
				wishes.replaceable,
			);
			// `saveHeardSound` cuts from the sound with its whole voice effect, so no file is made
			// before these waits are over.
			await Promise.all([
				voiceEffects.whenWhole(),
				filmFaces.whenKnown(signal),
			]);
			// One step for the preview, one for each of the media and one for sending. With 3
			// media there are 5: the first of them, half done, gives (1 + 0.5) / 5 = 0.3.
			const steps = media.length + 2;
			const step = (at: number) => (share: number) => {
				this.progress.value = (at + Math.min(1, share)) / steps;
			};
			// Another choice is heard there.
			const choice = [...wishes.replaceable.clips].sort().join();
			// `#makeOnce` only looks whether a file is there, so an outdated preview has to be
			// deleted to be made again. Sorting keeps the same clips in another order from
			// counting as a change.
			if (choice !== this.#shownChoice)
				await deleteLocalFile(this.#folder + previewName);
			// Noted after the deletion: if that fails, the next try still sees another choice.
			this.#shownChoice = choice;
			await this.#makeOnce(previewName, (to) =>
				saveFilm(
					engine,
					this.session.projectFolder,
					shownFilm(film, wishes.replaceable.clips),
					previewSettings(film, localBase + to),
					{ signal, onProgress: step(0) },
				),
			);
			// Step 0 was the preview, hence `at + 1`.
			for (const [at, each] of media.entries())
				await this.#makeOnce(each.name, (to) =>
					this.#make(engine, each, to, { signal, onProgress: step(at + 1) }),
				);
			// This reads the finished clips in the folder, so it has to come after the loop. It
			// may also refuse the film, which then happens before anything is uploaded.
			const heard = wishes.isPrivate
				? []
				: await this.#takeSoundsOut(engine, media, signal);
			// Not through `#makeOnce`: the moment of the cover may be another one in the next try.
			await this.#makeCover(engine, film, wishes.coverSec);
			await writeLocalFile(
				this.#folder + projectName,
				JSON.stringify(template),
			);
			const names = [
				...[projectName, previewName, thumbnailName],
				...media.map(({ name }) => name),
				...heard,
			];
			await this.#send(names, signal, step(steps - 1));
			// `#publish` reads this, too, to decide whether a passed check is logged, so it has to
			// be set before that call.
			this.isCheckingMusic.value =
				!wishes.isPrivate && broughtSounds(film).length + heard.length > 0;
			await this.#publish(wishes, signal);
		} finally {
			// Failing and cancelling come through here as well, or the screen would stay on and
			// the progress would stand still.
			this.progress.value = undefined;
			this.isCheckingMusic.value = false;
			letScreenSleep();
		}
	}

	cancel(): void {
		this.#stop.abort();
	}

	/** Nothing of it stays on the phone. */
	async close(): Promise<void> {
		// The run is told to stop before its files are taken away.
		this.cancel();
		await deleteLocalFolder(this.#folder);
	}

	/**
	 * Being there is all that counts, not what is in the file. Whoever changes what a file depends
	 * on has to delete it first, as `give` does with the preview.
	 */
	async #makeOnce(
		name: string,
		make: (path: string) => Promise<void>,
	): Promise<void> {
		const path = this.#folder + name;
		if (!localFileExists(path)) await make(path);
	}

	async #make(
		engine: SavingEngine,
		media: SentMedia,
		to: string,
		control: { signal: AbortSignal; onProgress: (share: number) => void },
	): Promise<void> {
		const { kind, item } = media;
		const { projectFolder } = this.session;
		if (kind === "clip")
			return saveSeenClip(engine, projectFolder, media, to, control);
		if (kind === "sound")
			return saveHeardSound(projectFolder, item, to, control.signal);
		if (kind === "picture")
			return saveSeenPicture(
				engine,
				new ItemFiles(projectFolder).mediaPath(item),
				item,
				to,
			);
		// Whatever is no clip, sound or picture ends here, and is copied from the storage without
		// the engine.
		const sticker = await openStorageFile(item.stickerAssetPath ?? "");
		await writeLocalFile(to, sticker);
	}

	/** Nobody but their author knows whose songs are heard in clips, either. */
	async #takeSoundsOut(
		engine: SavingEngine & Pick<CompositorController, "compositorProbe">,
		media: readonly SentMedia[],
		signal: AbortSignal,
	): Promise<string[]> {
		const sounds: string[] = [];
		for (const { name, kind } of media) {
			const input = localBase + this.#folder + name;
			if (kind !== "clip") continue;
			if (!(await engine.compositorProbe(input)).hasAudio) continue;
			// Asked only once a clip with sound is found, so silent clips pass even where the
			// check is switched off.
			if (!remoteConfigBool("checks_music"))
				throw new UserMessageError(appStrings.onlyOwnMusic);
			const sound = soundOfClip(name);
			await this.#makeOnce(sound, async (to) => {
				const isOut = await extractAudio({
					input,
					output: localBase + to,
					signal,
				});
				// Cancelling is looked at first, so that it ends in an `AbortError` and not in the
				// message below.
				signal.throwIfAborted();
				if (!isOut) throw new Error(`The sound of ${name} can't be taken out`);
			});
			// Also when the file is from an earlier try, as it still has to be sent.
			sounds.push(sound);
		}
		return sounds;
	}

	/**
	 * The film as its author has seen it while choosing, with all its words. A JPEG, whatever
	 * it is called: lists of templates come much sooner then.
	 */
	async #makeCover(
		engine: SavingEngine,
		film: ProjectState,
		coverSec: number,
	): Promise<void> {
		const picture = await pictureOfFilm(
			engine,
			this.session.projectFolder,
			film,
			coverSec,
		);
		const canvas = new OffscreenCanvas(picture.width, picture.height);
		canvas.getContext("2d")?.drawImage(picture, 0, 0);
		picture.close();
		const cover = await canvas.convertToBlob({
			type: "image/jpeg",
			quality: 0.85,
		});
		await writeLocalFile(this.#folder + thumbnailName, cover);
	}

	async #send(
		names: readonly string[],
		signal: AbortSignal,
		onProgress: (share: number) => void,
	): Promise<void> {
		// All are opened before the first is sent, because the progress needs the sum of their
		// sizes.
		const files = await Promise.all(
			names.map((name) => openLocalFile(this.#folder + name)),
		);
		const all = files.reduce((sum, { size }) => sum + size, 0);
		let sent = 0;
		for (const [at, file] of files.entries()) {
			// Progress goes by bytes: with files of 1 MB and 3 MB, half of the second gives (1 +
			// 0.5 * 3) / 4 = 0.625.
			const send = () =>
				uploadFile(
					templateUploads(this.#tid) + names[at],
					file,
					signal,
					(share) => onProgress((sent + share * file.size) / all),
					`${file.lastModified}`,
				);
			// Only a lost connection gets a second try, and only one for each file. Cancelling
			// also ends the pause.
			await send().catch(async (error) => {
				if (!isWithoutConnection(error)) throw error;
				await pause(betweenNetworksMs, signal);
				return send();
			});
			sent += file.size;
		}
	}

	async #publish(wishes: TemplateWishes, signal: AbortSignal): Promise<void> {
		try {
			const config = await readProjectConfig(this.session.projectFolder);
			const template = {
				tid: this.#tid,
				made_of: config?.templateId,
				name: wishes.name,
				description: wishes.description,
				is_private: wishes.isPrivate,
			};
			await callCloudFunction("template_publish", template, signal);
			if (this.isCheckingMusic.value) noteCheck("pass");
			if (!wishes.isPrivate) awaitAnswer(this.#tid);
		} catch (error) {
			// Other errors, such as that of a cancelled call, go on unchanged.
			if (!(error instanceof CloudFunctionException)) throw error;
			if (error.code === "recognizedMusic") noteCheck("fail");
			if (error.code === "musicNotChecked") noteCheck("error");
			// For a recognized song the message of the error is its title. Without one, the
			// general text below is shown.
			if (error.code === "recognizedMusic" && error.message)
				throw new UserMessageError(
					appStrings.songRecognized({ title: error.message }),
				);
			if (/^(recognizedMusic|musicNotChecked)$/.test(error.code ?? ""))
				throw new UserMessageError(appStrings.copyrightCheckFailed);
			if (error.code === "onlyOwnMusic")
				throw new UserMessageError(appStrings.onlyOwnMusic);
			throw error;
		}
	}
}

/** How the check of the music has ended. */
const noteCheck = (result: "pass" | "fail" | "error") =>
	logAnalyticsEvent("savtpl_copyr_done", { result });
