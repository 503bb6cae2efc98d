/*
 * Checks how a feed merges the templates of the app with pages from the server, how it stops and
 * resumes when calls fail, and how names are searched. The mocked cloud function answers from two
 * pages that overlap in "b", so each run also meets a duplicate. The marks it hands out are kept
 * per template id outside the feeds, so they outlast a single feed and a single test.
 */
import { beforeEach, expect, test, vi } from "vitest";
import type { TemplateCard } from "../../../protocol/templates/templates.ts";
import { callCloudFunction } from "../../backend/callCloudFunction.ts";
import { findTemplates, TemplateFeed } from "./templateFeed.ts";

vi.mock("../../backend/callCloudFunction.ts", () => ({
	callCloudFunction: vi.fn(),
}));
vi.mock("../../ui/process/processUi.ts", () => ({}));
vi.mock("../../content/shippedTemplates.ts", () => ({
	shippedTemplates: async () => ["ours1", "ours2"].map((id) => ({ id })),
}));

/**
 * Keyed by the cursor that asks for them; "first" stands for the null cursor of a new feed.
 */
const pages: Record<string, { ids: [string, number][]; next: string | null }> =
	{};
const server = vi.mocked(callCloudFunction);

const marks = (id: string, likeCount: number) => ({
	id,
	likeCount,
	isLikedByMe: false,
	isSavedByMe: false,
});

beforeEach(() => {
	pages.first = {
		ids: [
			["a", 9],
			["b", 4],
		],
		next: "second",
	};
	pages.second = {
		ids: [
			["b", 4],
			["c", 1],
		],
		next: null,
	};
	server.mockImplementation((async (name: string, data: { after?: string }) => {
		if (name === "template_marks")
			return { marks: [marks("ours1", 2), marks("ours2", 5)] };
		const { ids = [], next } = pages[data.after ?? "first"] ?? {};
		return { templates: ids.map(([id, likes]) => marks(id, likes)), next };
	}) as never);
});

const idsOf = ({ state }: TemplateFeed) =>
	state.value.templates.map(({ id }) => id).join(" ");

test("templates of the app and of others follow each other in each order, once each", async () => {
	// By likes: a has 9, ours2 5, b 4, ours1 2 and c 1. So ours2 goes before b at once, while
	// ours1 waits for the second page, where c is the first with fewer.
	for (const [sort, first, all] of [
		["newest", "a b ours1 ours2", "a b ours1 ours2 c"],
		["mostLiked", "a ours2 b", "a ours2 b ours1 c"],
	] as const) {
		const feed = new TemplateFeed(sort);
		// The first call sets isLoading before it awaits anything, so the second returns at once
		// and one page is read.
		await Promise.all([feed.loadNext(), feed.loadNext()]);
		expect(idsOf(feed)).toBe(first);
		await feed.loadNext();
		// The null cursor of the second page has ended the feed, so this call changes nothing.
		await feed.loadNext();
		expect(idsOf(feed)).toBe(all);
		expect(feed.state.value.hasMore).toBe(false);
	}
});

test("without a network there are those of the app, and the rest after a retry", async () => {
	const online = server.getMockImplementation();
	for (const sort of ["newest", "mostLiked"] as const) {
		// The marks fail as well, which is only logged: the app's own templates still come.
		server.mockRejectedValue(new Error("offline"));
		const feed = new TemplateFeed(sort);
		await feed.loadNext();
		// Sorted, because likes remembered from earlier feeds may decide their order.
		expect(idsOf(feed).split(" ").sort().join(" ")).toBe("ours1 ours2");
		expect(feed.state.value.error).toBeDefined();
		// Scrolling asks no further until somebody wants it.
		await feed.loadNext();
		if (online) server.mockImplementation(online);
		expect(idsOf(feed)).not.toContain("a");
		await feed.retry();
		// The retry reads the app's templates again, but their ids are known, so just a and b are
		// added, at the end.
		expect(idsOf(feed)).toMatch(/a b$/);
	}
});

// Case, accents and the order of words do not matter, but each word must occur; blanks alone count
// as no words and give everything.
test.each([
	["cafe", "Café in Paris"],
	["summer BEACH ", "Beach days, Summer nights"],
	["  ", "Café in Paris, Beach days, Summer nights"],
	["winter beach", ""],
])("a search for “%s” finds “%s”", (words, found) => {
	const templates = ["Café in Paris", "Beach days, Summer nights"].map(
		(name) => ({ name }) as TemplateCard,
	);
	const names = findTemplates(templates, words).map(({ name }) => name);
	expect(names.join(", ")).toBe(found);
});
