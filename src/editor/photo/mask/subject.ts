import type { MaskPicture } from "../../../../engine/mask/maskPicture.ts";
import { isUnderSky } from "../../../../engine/photo/retouch/light/underSky.ts";
import type { Retouch } from "../../../../engine/photo/retouch/retouch.ts";
import { appStrings } from "../../../l10n/appStrings.ts";
import { modelEngine } from "../../../native/modelEngine.ts";
import { ValueNotifier } from "../../../platform/notifier.ts";
import { onceConnected } from "../../../ui/process/onceConnected.ts";
import { UserMessageError } from "../../../ui/process/uiErrors.ts";
import { Mask } from "../../mask/mask.ts";
import { facesOf } from "../faces/facesOf.ts";
import { oncePerStep } from "../session/oncePerStep.ts";
import type { PhotoSession } from "../session/photoSession.ts";
import { lookAtPhoto } from "./lookAtPhoto.ts";
import { storeMask } from "./storeMask.ts";

/** People cover at least this part of a photo that shows them, and not only somebody far away … */
const leastPeople = 0.03;
/** … and for so much of that there is no doubt: rocks and trees look a little like them, too. */
const leastCertain = 0.5;

/** The whole photo. */
const all: MaskPicture = { width: 1, height: 1, alpha: Uint8Array.of(255) };

const cutOutOf = oncePerStep(async (session, onLoading) =>
	modelEngine.calls.cutOutToCheck(await session.picture(), onLoading),
);

/** What a tool takes for the subject of a photo. */
interface Demands {
	/** It needs no clean edges: where nothing stands out, people will do, or all there is. */
	takesAll?: boolean;
	/** Nothing may be missing: where that is in doubt, the user has a look at the selection first. */
	isSeenAlone?: boolean;
	/** Every fault of its edge shows, but people see at once what the tool makes of it. */
	standsOut?: boolean;
}

/** What a photo is about, for a tool that treats it unlike the rest. */
export class Subject {
	readonly mask: Mask;
	/** The user corrects what is selected: the photo stands there as it was. */
	readonly isSelecting = new ValueNotifier(false);
	/** It was not found: the search was cancelled or has failed. */
	readonly isMissing = new ValueNotifier(false);
	#path?: string;
	#latest = 0;
	#taken = Promise.resolve();

	constructor(
		private readonly session: PhotoSession,
		/** What the tool does, with the file of the mask; nothing until the user has chosen. */
		private readonly retouch: (mask: string) => Retouch | undefined,
		private readonly demands: Demands = {},
	) {
		this.mask = new Mask(session.size.value, lookAtPhoto(session));
		this.mask.finished.listen(() => {
			this.#taken = this.#take();
		});
		this.isSelecting.listen(() => this.show());
	}

	/** Finds it, and shows the tool's work on it. */
	async find(title: string): Promise<void> {
		const { session } = this;
		this.isMissing.value = false;
		const isFound = await session.work(
			title,
			async ({ signal, onProgress }) => {
				const subject = await onceConnected(
					() => this.#look(onProgress),
					signal,
				);
				if (signal.aborted) return false;
				if (subject && this.mask.isEmpty.value) this.mask.offer(subject);
				if (!subject || subject.isInDoubt) {
					this.isSelecting.value = true;
					throw new UserMessageError(
						subject ? appStrings.checkSelection : appStrings.nothingStandsOut,
					);
				}
				await this.whenTaken();
				await session.whenShown();
				return true;
			},
		);
		this.isMissing.value = !isFound;
	}

	async #look(
		onProgress: (share: number) => void,
	): Promise<(MaskPicture & { isInDoubt?: boolean }) | undefined> {
		const { takesAll, isSeenAlone, standsOut } = this.demands;
		const { session } = this;
		if (isSeenAlone) return cutOutOf(session, onProgress);
		if (standsOut) {
			const subject = await cutOutOf(session, onProgress);
			return subject && { ...subject, isInDoubt: false };
		}
		const picture = await session.picture();
		// One sky lights all that stands under it: only faces need light of their own.
		if (takesAll && !(await facesOf(session)).length && isUnderSky(picture)) {
			picture.close();
			return all;
		}
		const subject = await modelEngine.calls.subjectOf(picture, onProgress);
		return subject ?? (takesAll ? this.#peopleOrAll() : undefined);
	}

	async #peopleOrAll(): Promise<MaskPicture> {
		// Where nobody is, houses, rocks and trees would be taken for people.
		if (!(await facesOf(this.session)).length) return all;
		const people = await modelEngine.calls.findPeople(
			await this.session.picture(),
		);
		const { alpha } = people;
		const covered = alpha.reduce((sum, share) => sum + share / 255, 0);
		const certain = alpha.filter((share) => share > 230).length;
		return covered > alpha.length * leastPeople &&
			certain > covered * leastCertain
			? people
			: all;
	}

	/** The tool works with all that is selected. */
	whenTaken(): Promise<void> {
		return this.#taken;
	}

	/** The tool is closed: what comes too late has no place any more. */
	end(): void {
		this.#latest++;
	}

	/** Shows the work with other settings. */
	show(): void {
		const retouch = this.#path && this.retouch(this.#path);
		const edit = retouch ? { looks: [], retouch: [retouch] } : undefined;
		this.session.tryEdit(edit, this.isSelecting.value ? { looks: [] } : edit);
	}

	async #take(): Promise<void> {
		const turn = ++this.#latest;
		const path = await storeMask(this.session, this.mask);
		if (turn !== this.#latest) return;
		this.#path = path;
		this.show();
	}
}
