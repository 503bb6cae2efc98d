import type {
	TemplateCard,
	TemplateSort,
} from "../../../protocol/templates/templates.ts";
import { callCloudFunction } from "../../backend/callCloudFunction.ts";
import { shippedTemplates } from "../../content/shippedTemplates.ts";
import { appLocale } from "../../l10n/appLocale.ts";
import { plainLetters } from "../../l10n/plainLetters.ts";
import { logWarning } from "../../platform/log/appLog.ts";
import { ValueNotifier } from "../../platform/notifier.ts";
import { fetchMarks, markedTemplate, noteMarks } from "./templateMarks.ts";

export interface FeedState {
	templates: readonly TemplateCard[];
	isLoading: boolean;
	/** Whether there may be more. */
	hasMore: boolean;
	/** Why the last page did not come; nothing more is asked for until `retry`. */
	error?: unknown;
}

/** All templates in an order, page by page; those that come with the app need no network. */
export class TemplateFeed {
	readonly state = new ValueNotifier<FeedState>({
		templates: [],
		isLoading: false,
		hasMore: true,
	});
	/** The template that was looked at last. */
	seen?: string;
	readonly #ids = new Set<string>();
	/** Those that come with the app, until their place is reached. */
	#shipped?: TemplateCard[];
	#next: string | null = null;

	constructor(readonly sort: TemplateSort) {}

	async loadNext(): Promise<void> {
		const { isLoading, hasMore, error } = this.state.value;
		if (isLoading || !hasMore || error) return;
		this.#change({ isLoading: true });
		try {
			this.#shipped ??= await this.#readShipped();
			const answer = callCloudFunction("template_feed", {
				sort: this.sort,
				after: this.#next,
			});
			if (this.sort === "newest" && !(await comesSoon(answer)))
				this.#add(this.#shipped.splice(0));
			const { templates, next } = await answer;
			noteMarks(templates);
			this.#next = next;
			const more =
				this.sort === "newest"
					? templates
					: templates.flatMap((template) => [
							...this.#shippedBefore(template.likeCount),
							template,
						]);
			// What people have given last is newer than what came with the app.
			const isRestDue = next === null || this.sort === "newest";
			this.#add(isRestDue ? [...more, ...this.#shipped.splice(0)] : more);
			this.#change({ isLoading: false, hasMore: next !== null });
		} catch (error) {
			// They are here, whatever else there may be.
			this.#add(this.#shipped?.splice(0) ?? []);
			this.#change({ isLoading: false, error });
		}
	}

	async retry(): Promise<void> {
		if (this.state.value.isLoading) return;
		// Their list may have been out of reach, too.
		this.#shipped = undefined;
		this.#change({ error: undefined });
		await this.loadNext();
	}

	async #readShipped(): Promise<TemplateCard[]> {
		const shipped = await shippedTemplates();
		const marks = fetchMarks(shipped.map(({ id }) => id)).catch((error) =>
			logWarning("Nobody tells how the shipped templates are liked", error),
		);
		if (this.sort === "newest") return shipped;
		await marks;
		return shipped.sort((a, b) => likesOf(b) - likesOf(a));
	}

	/** Those that come with the app and are liked as much. */
	#shippedBefore(likeCount: number): TemplateCard[] {
		const shipped = this.#shipped ?? [];
		const end = shipped.findIndex((template) => likesOf(template) < likeCount);
		return shipped.splice(0, end < 0 ? shipped.length : end);
	}

	/** One that was liked meanwhile may come a second time. */
	#add(more: readonly TemplateCard[]): void {
		const added = more.filter(({ id }) => !this.#ids.has(id));
		if (!added.length) return;
		for (const { id } of added) this.#ids.add(id);
		const { templates } = this.state.value;
		this.#change({ templates: [...templates, ...added] });
	}

	remove(tid: string): void {
		const { templates } = this.state.value;
		this.#change({ templates: templates.filter(({ id }) => id !== tid) });
	}

	#change(changes: Partial<FeedState>): void {
		this.state.value = { ...this.state.value, ...changes };
	}
}

/** Whoever waits longer sees what is here first. */
const comesSoon = (answer: Promise<unknown>): Promise<boolean> =>
	Promise.race([
		answer.then(
			() => true,
			() => true,
		),
		new Promise<false>((done) => setTimeout(done, 1500, false)),
	]);

const likesOf = ({ id }: TemplateCard) =>
	markedTemplate(id).marks.value.likeCount;

let open: TemplateFeed | undefined;
// Each language has its own names for those that come with the app.
appLocale.listen(() => {
	open = undefined;
});

/** The feed that the user is looking at: lists and single templates share it. */
export function openFeed(sort: TemplateSort): TemplateFeed {
	if (open?.sort !== sort) open = newFeed(sort);
	return open;
}

/** One that is deleted leaves what the user is looking at. */
export const removeFromFeed = (tid: string): void => open?.remove(tid);

export function newFeed(sort: TemplateSort): TemplateFeed {
	open = new TemplateFeed(sort);
	void open.loadNext();
	return open;
}

/** Those whose name has all the words in it; all templates when there are none. */
export function findTemplates(
	templates: readonly TemplateCard[],
	words: string,
): readonly TemplateCard[] {
	const wanted = plainLetters(words).split(/\s+/).filter(Boolean);
	if (!wanted.length) return templates;
	return templates.filter(({ name }) => {
		const known = plainLetters(name);
		return wanted.every((word) => known.includes(word));
	});
}
