import type { TemplateMarks } from "../../../protocol/templates/templates.ts";
import { callCloudFunction } from "../../backend/callCloudFunction.ts";
import { logAnalyticsEvent } from "../../platform/analytics/logAnalyticsEvent.ts";
import { logWarning } from "../../platform/log/appLog.ts";
import { ValueNotifier } from "../../platform/notifier.ts";
import { handleProcessUiError } from "../../ui/process/processUi.ts";
import { LastWish } from "./lastWish.ts";

type Marks = Omit<TemplateMarks, "id">;

/** What people think of one template, and the user with them; the same wherever it is shown. */
class MarkedTemplate {
	readonly marks = new ValueNotifier<Marks>({
		likeCount: 0,
		isLikedByMe: false,
		isSavedByMe: false,
	});
	readonly #liked: LastWish;
	readonly #saved: LastWish;

	constructor(private readonly tid: string) {
		this.#liked = new LastWish(false, {
			show: (isLikedByMe) => {
				const { likeCount } = this.marks.value;
				this.#change({
					isLikedByMe,
					likeCount: Math.max(0, likeCount + (isLikedByMe ? 1 : -1)),
				});
			},
			write: async (liked) => {
				await callCloudFunction("template_like", { tid, liked });
			},
		});
		this.#saved = new LastWish(false, {
			show: (isSavedByMe) => this.#change({ isSavedByMe }),
			write: async (saved) => {
				await callCloudFunction("template_save", { tid, saved });
			},
		});
	}

	/** What the server tells, unless the user has just said otherwise. */
	note({ likeCount, isLikedByMe, isSavedByMe }: Marks): void {
		if (this.#liked.isWriting || this.#saved.isWriting) return;
		this.#liked.note(isLikedByMe);
		this.#saved.note(isSavedByMe);
		this.marks.value = { likeCount, isLikedByMe, isSavedByMe };
	}

	toggleLike(): void {
		logAnalyticsEvent("tpl_like_tap");
		this.#tell("like", this.#liked.set(!this.marks.value.isLikedByMe));
	}

	toggleSave(): void {
		logAnalyticsEvent("tpl_save_tap");
		this.#tell("save", this.#saved.set(!this.marks.value.isSavedByMe));
	}

	#change(changes: Partial<Marks>): void {
		this.marks.value = { ...this.marks.value, ...changes };
	}

	/** All taps of a moment share one writing, and are told once of its failure. */
	#telling?: Promise<void>;

	#tell(mark: string, writing: Promise<void>): void {
		if (this.#telling === writing) return;
		this.#telling = writing;
		writing.catch((error) => {
			logWarning(`Template ${mark} toggle failed (tid=${this.tid})`, error);
			void handleProcessUiError(error);
		});
	}
}

const known = new Map<string, MarkedTemplate>();

export function markedTemplate(tid: string): MarkedTemplate {
	const found = known.get(tid) ?? new MarkedTemplate(tid);
	known.set(tid, found);
	return found;
}

export function noteMarks(templates: readonly TemplateMarks[]): void {
	for (const template of templates) markedTemplate(template.id).note(template);
}

/** Asks the server about templates that no page of the feed tells of. */
export async function fetchMarks(tids: string[]): Promise<void> {
	if (!tids.length) return;
	const { marks } = await callCloudFunction("template_marks", { tids });
	noteMarks(marks);
}
