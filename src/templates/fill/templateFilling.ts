import type { TemplateModel } from "../../../protocol/templates/templates.ts";
import { prepareToFindFaces } from "../../editor/faces/facesIn.ts";
import { processPicked } from "../../editor/jobs/processPicked.tsx";
import { pickMedia } from "../../media/gallery/pickMedia.ts";
import { activeCompositorEngine } from "../../native/compositorEngine.ts";
import { howToEditFilms } from "../../native/filmSupport.ts";
import { logAnalyticsEvent } from "../../platform/analytics/logAnalyticsEvent.ts";
import { ValueNotifier } from "../../platform/notifier.ts";
import { processUi } from "../../ui/process/processUi.ts";
import { UserMessageError } from "../../ui/process/uiErrors.ts";
import {
	type AiPlace,
	aiPlacesOf,
	isForModel,
	isMadeAnew,
	priceOfPlace,
} from "../apply/aiPlaces.ts";
import { beginTemplateApply } from "../apply/beginTemplateApply.ts";
import { choosePart, type SeenPart } from "../apply/ChoosePart.tsx";
import type { StoredPick } from "../apply/filledFilm.ts";
import { readTemplate } from "../snapshot/readTemplate.ts";
import { aspectOf } from "../snapshot/slotFill.ts";
import {
	addPicked,
	emptyFilling,
	type Filling,
	isFull,
	type PickedClip,
	withFills,
} from "./filling.ts";
import { type PackedFiles, PickedFiles } from "./pickedFiles.ts";

/** How far somebody has come, for a page that goes on with it. */
export interface PackedFilling {
	files: PackedFiles;
	/** Which of the files fills each place; -1 where none does. */
	fills: number[];
	seen: [place: string, seen: SeenPart][];
}

/** A template on its way to a film: what has been picked for it so far. */
export class TemplateFilling {
	readonly template = new ValueNotifier<TemplateModel | undefined>(undefined);
	readonly filling = new ValueNotifier<Filling | undefined>(undefined);
	/** What was just picked is being looked into, or becomes a film. */
	readonly isLooking = new ValueNotifier(false);
	/** False when there is no such template; the user knows then. */
	readonly isLoaded: Promise<boolean>;
	readonly #files = new PickedFiles();
	#aiPlaces: readonly AiPlace[] = [];
	/** What was chosen to be seen, by the places and what is in them. */
	readonly #seen = new Map<string, SeenPart>();
	#made: Promise<unknown> = Promise.resolve();

	constructor(
		private readonly tid: string,
		packed?: PackedFilling,
	) {
		this.isLoaded = this.#load(packed);
	}

	pack(): PackedFilling | undefined {
		const { picked = [], fills = [] } = this.filling.value ?? {};
		if (!picked.length) return undefined;
		return {
			files: this.#files.pack(picked),
			fills: fills.map((clip) => (clip ? picked.indexOf(clip) : -1)),
			seen: [...this.#seen],
		};
	}

	async #load(packed?: PackedFilling): Promise<boolean> {
		const template = await processUi(async () => {
			const found = await readTemplate(this.tid);
			this.#aiPlaces = await aiPlacesOf(found.snapshot);
			return found;
		});
		if (!template) return false;
		const empty = emptyFilling(
			template.snapshot,
			this.#aiPlaces.filter(isMadeAnew),
		);
		this.filling.value = packed ? await this.#unpack(packed, empty) : empty;
		this.template.value = template;
		return true;
	}

	async #unpack(
		{ files, fills, seen }: PackedFilling,
		empty: Filling,
	): Promise<Filling> {
		const picked = await this.#files.unpack(files);
		for (const [place, part] of seen) this.#seen.set(place, part);
		return withFills(empty, picked, fills);
	}

	/**
	 * Lets the user choose for all empty places at once; call it straight from a tap. When that
	 * alone has filled the template, with nothing left over and to pay, it is given back for a
	 * film instead of being shown.
	 */
	async choose(): Promise<Filling | undefined> {
		const choosing = pickMedia("video/*,image/*", { several: true });
		prepareToFindFaces();
		const files = await choosing;
		if (!files.length) return undefined;
		this.isLooking.value = true;
		let clips: PickedClip[] = [];
		await processPicked(async () => {
			clips = await this.#files.store(files);
		});
		await this.isLoaded;
		const before = this.filling.value;
		if (!before) return undefined;
		const after = addPicked(before, clips);
		const isWhole =
			isFull(after) && after.picked.length === after.places.length;
		if (isWhole && clips.length && !this.priceOf(after)) return after;
		this.show(after);
		return undefined;
	}

	show(filling: Filling): void {
		this.filling.value = filling;
		this.isLooking.value = false;
	}

	/** What the film costs, in credits: a model films anew what is in some places. */
	priceOf({ places, fills }: Filling): number {
		const filled = new Set(
			places.filter((_, at) => fills[at]).map(({ slotClipId }) => slotClipId),
		);
		return this.#aiPlaces
			.filter(({ slotClipId }) => filled.has(slotClipId))
			.reduce((sum, place) => sum + priceOfPlace(place), 0);
	}

	/**
	 * Lets the user choose what a model films anew, for that can't be changed once it is paid.
	 * False when they have gone back.
	 */
	async chooseParts({ places, fills }: Filling): Promise<boolean> {
		const { snapshot } = this.template.value ?? {};
		for (const [at, { slotClipId, neededSec: partSec }] of places.entries()) {
			const pick = this.#files.pickOf(fills[at]);
			const place = this.#aiPlaces.find((it) => it.slotClipId === slotClipId);
			if (!snapshot || !pick || !place || !isForModel(place)) continue;
			const { path, isImage, info } = pick;
			const { realWidth: width, realHeight: height, durationSec } = info;
			const aspect = aspectOf(snapshot, slotClipId);
			const seen = await choosePart({
				...{ path, isImage, width, height, aspect, durationSec, partSec },
				first: this.#seen.get(slotClipId + path),
			});
			if (!seen) return false;
			this.#seen.set(slotClipId + path, seen);
		}
		return true;
	}

	/** Begins the film of what was picked. */
	apply({ places, fills }: Filling): { applyId: string; made: Promise<void> } {
		const engine = activeCompositorEngine();
		if (!engine || !this.template.value)
			throw new UserMessageError(howToEditFilms());
		logAnalyticsEvent("tpl_pick_done", { count: places.length, tid: this.tid });
		const picks = new Map<string, StoredPick>();
		for (const [at, { slotClipId }] of places.entries()) {
			const pick = this.#files.pickOf(fills[at]);
			if (!pick) continue;
			const seen = this.#seen.get(slotClipId + pick.path);
			picks.set(slotClipId, { ...pick, seen });
		}
		const begun = beginTemplateApply(
			this.template.value,
			picks,
			engine,
			this.#aiPlaces,
		);
		this.#made = begun.made.catch(() => {});
		return begun;
	}

	/** What was picked goes, unless a film was made of it. */
	close(): void {
		void this.#made.then(() => this.#files.delete());
	}
}
