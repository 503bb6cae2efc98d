import type { TemplateModel } from "../../../protocol/templates/templates.ts";
import { processPicked } from "../../editor/jobs/processPicked.tsx";
import { pickMedia } from "../../media/gallery/pickMedia.ts";
import { activeCompositorEngine } from "../../native/compositorEngine.ts";
import { logAnalyticsEvent } from "../../platform/analytics/logAnalyticsEvent.ts";
import { howToEditFilms } from "../../platform/filmSupport.ts";
import { ValueNotifier } from "../../platform/notifier.ts";
import { processUi } from "../../ui/process/processUi.ts";
import { UserMessageError } from "../../ui/process/uiErrors.ts";
import { beginTemplateApply } from "../apply/beginTemplateApply.ts";
import { prepareToFindFaces } from "../apply/facesIn.ts";
import type { StoredPick } from "../apply/filledFilm.ts";
import { readTemplate } from "../snapshot/readTemplate.ts";
import {
	addPicked,
	emptyFilling,
	type Filling,
	isFull,
	type PickedClip,
} from "./filling.ts";
import { PickedFiles } from "./pickedFiles.ts";

/** A template on its way to a film: what has been picked for it so far. */
export class TemplateFilling {
	readonly template = new ValueNotifier<TemplateModel | undefined>(undefined);
	readonly filling = new ValueNotifier<Filling | undefined>(undefined);
	/** What was just picked is being looked into. */
	readonly isLooking = new ValueNotifier(false);
	/** False when there is no such template; the user knows then. */
	readonly isLoaded: Promise<boolean>;
	readonly #files = new PickedFiles();
	#made: Promise<unknown> = Promise.resolve();

	constructor(private readonly tid: string) {
		this.isLoaded = this.#load();
	}

	async #load(): Promise<boolean> {
		const template = await processUi(() => readTemplate(this.tid));
		if (!template) return false;
		this.filling.value = emptyFilling(template.snapshot);
		this.template.value = template;
		return true;
	}

	/**
	 * Lets the user choose for all empty places at once; call it straight from a tap. True when
	 * that alone has filled the template, with nothing left over.
	 */
	async choose(): Promise<boolean> {
		const choosing = pickMedia("video/*,image/*", { several: true });
		prepareToFindFaces();
		const files = await choosing;
		if (!files.length) return false;
		this.isLooking.value = true;
		let clips: PickedClip[] = [];
		await processPicked(async () => {
			clips = await this.#files.store(files);
		});
		const isLoaded = await this.isLoaded;
		this.isLooking.value = false;
		const before = this.filling.value;
		if (!clips.length || !isLoaded || !before) return false;
		const after = addPicked(before, clips);
		this.filling.value = after;
		return isFull(after) && after.picked.length === after.places.length;
	}

	/** Begins the film of what is there. */
	apply(): { applyId: string; made: Promise<void> } {
		const engine = activeCompositorEngine();
		const { places = [], fills = [] } = this.filling.value ?? {};
		if (!engine || !this.template.value)
			throw new UserMessageError(howToEditFilms());
		logAnalyticsEvent("tpl_pick_done", { count: places.length, tid: this.tid });
		const picks = new Map<string, StoredPick>();
		for (const [at, { slotClipId }] of places.entries()) {
			const pick = this.#files.pickOf(fills[at]);
			if (pick) picks.set(slotClipId, pick);
		}
		const begun = beginTemplateApply(this.template.value, picks, engine);
		this.#made = begun.made.catch(() => {});
		return begun;
	}

	/** What was picked goes, unless a film was made of it. */
	close(): void {
		void this.#made.then(() => this.#files.delete());
	}
}
