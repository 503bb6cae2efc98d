import type {
	TemplateCard,
	TemplateStatus,
} from "../../../protocol/templates/templates.ts";
import { currentAccount } from "../../backend/account/account.ts";
import { callCloudFunction } from "../../backend/callCloudFunction.ts";
import { everShippedTemplates } from "../../content/shippedTemplates.ts";
import { ValueNotifier } from "../../platform/notifier.ts";
import type { FeedState } from "./templateFeed.ts";
import { fetchMarks, noteMarks } from "./templateMarks.ts";

/** Those that the user has given, likes or keeps, or those of somebody by their account's id. */
export type ListName = "given" | "liked" | "saved" | `by ${string}`;

/** Templates that belong together because of somebody; they come all at once. */
class TemplateList {
	readonly state = new ValueNotifier<FeedState>({
		templates: [],
		isLoading: false,
		hasMore: true,
	});
	/** The template that was looked at last. */
	seen?: string;

	constructor(private readonly name: ListName) {}

	async loadNext(): Promise<void> {
		const { hasMore, error } = this.state.value;
		if (hasMore && !error) await this.refresh();
	}

	/** What is there is seen until there is news. */
	async refresh(): Promise<void> {
		const { value } = this.state;
		if (value.isLoading) return;
		this.state.value = { ...value, isLoading: true, error: undefined };
		try {
			const templates = await read(this.name);
			this.state.value = { templates, isLoading: false, hasMore: false };
		} catch (error) {
			this.state.value = { ...value, isLoading: false, error };
		}
	}
}

async function read(name: ListName): Promise<readonly TemplateCard[]> {
	if (name.startsWith("by ")) {
		const uid = name.slice("by ".length);
		const { templates } = await callCloudFunction("people_templates", { uid });
		noteMarks(templates);
		return templates;
	}
	const list = name as "given" | "liked" | "saved";
	const { templates, ids } = await callCloudFunction("template_mine", { list });
	noteMarks(templates);
	if (list === "given") return templates;
	// The server does not know those that come with the app.
	const shipped = (await everShippedTemplates()).filter(({ id }) =>
		ids.includes(id),
	);
	await fetchMarks(shipped.map(({ id }) => id));
	const found = new Map<string, TemplateCard>(
		[...shipped, ...templates].map((template) => [template.id, template]),
	);
	return ids.flatMap((id) => found.get(id) ?? []);
}

const open = new Map<ListName, TemplateList>();
// Another account has lists of its own.
currentAccount.listen(() => open.clear());

/**
 * The list as the user is looking at it: the page that shows it all and single templates share
 * it. One that lacks the template is older than that, and read anew.
 */
export function openList(name: ListName, tid: string): TemplateList {
	const known = open.get(name);
	const isIn = known?.state.value.templates.some(({ id }) => id === tid);
	return known && isIn ? known : newList(name);
}

/** For a page that shows it all: what was there last is seen until there is news. */
export function knownList(name: ListName): TemplateList {
	const known = open.get(name);
	void known?.refresh();
	return known ?? newList(name);
}

export function newList(name: ListName): TemplateList {
	const list = new TemplateList(name);
	open.set(name, list);
	void list.loadNext();
	return list;
}

/** Those with one of the answers that the operator may have given; all without one. */
export function withStatus(
	templates: readonly TemplateCard[],
	status: TemplateStatus | undefined,
): readonly TemplateCard[] {
	if (!status) return templates;
	return templates.filter((template) => template.status === status);
}
