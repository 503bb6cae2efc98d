/*
 * Drives the catalog panel in a real browser by taps, keys and scrolling, with a catalog written
 * to the local files. The notifiers and `onChoose` below are shared by the tests: `Looks` hands
 * them to the panel, a test changes them while it is mounted, and `beforeEach` puts them back
 * before it mounts a new one. What a tap did is read from the notifier, and what the user would
 * see from the page.
 */
import { createRoot } from "react-dom/client";
import {
	afterEach,
	beforeAll,
	beforeEach,
	expect,
	onTestFinished,
	test,
	vi,
} from "vitest";
import { userEvent } from "vitest/browser";
import {
	loadLocalFiles,
	writeLocalFile,
} from "../../platform/files/localFiles.ts";
import { ValueNotifier } from "../../platform/notifier.ts";
import { useValue } from "../../ui/useNotifier.ts";
import type { MediaItem } from "./contentData.ts";
import "../../ui/theme/theme.ts";
import { CatalogPanel } from "./CatalogPanel.tsx";
import type { OnChoose } from "./catalogChoice.ts";
import { itemId } from "./catalogItem.ts";

const path = "tmp/looks/config.json";
/**
 * Far more than fit in a row, so that some tiles start out of sight.
 */
const names = Array.from({ length: 30 }, (_, at) => `look${at}`);

/** Three are on the device; all others have to come from the server. */
beforeAll(async () => {
	await loadLocalFiles();
	const item = (name: string) => [
		`/data/tmp/looks/${name}.png`,
		{ name, attachments: [`tpl/looks/${name}.cube`] },
	];
	const section = (names: readonly string[]) => ({
		data: Object.fromEntries(names.map(item)),
	});
	const { data } = section(names);
	const catalog = {
		Film: { data: { none: { name: "None" }, ...data } },
		Night: section(["moon"]),
	};
	await writeLocalFile(path, JSON.stringify(catalog));
	for (const name of ["look0", "look1", "look2", "moon"])
		await writeLocalFile(`tpl/looks/${name}.cube`, name);
});

const chosen = new ValueNotifier<string | undefined>(undefined);
const layout = new ValueNotifier<"row" | "wholeGrid">("row");
/**
 * A test may replace this after the panel is mounted, as `Looks` looks it up at each call.
 */
let onChoose: OnChoose;
let seen: Set<MediaItem>;
let close: () => void;

beforeEach(async () => {
	chosen.value = undefined;
	layout.value = "row";
	seen = new Set();
	onChoose = (item) => {
		chosen.value = item && itemId(item);
	};
	await open();
});

/**
 * Also called within a test to mount the panel anew; `chosen` and `layout` keep their values then.
 * It sets `close` again, so that `afterEach` removes the newest panel.
 */
async function open() {
	const place = document.body.appendChild(document.createElement("div"));
	const root = createRoot(place);
	close = () => {
		root.unmount();
		place.remove();
	};
	root.render(<Looks />);
	await expect.poll(() => tile("look0")).toBeTruthy();
}

afterEach(() => close());

function Looks() {
	return (
		<CatalogPanel
			label="Looks"
			path={path}
			layout={useValue(layout)}
			chosen={useValue(chosen)}
			onChoose={(item, signal) => onChoose(item, signal)}
			Preview={Preview}
		/>
	);
}

/**
 * Notes which tiles have rendered their picture. A preview of one's own also turns off the loading
 * ahead that light pictures get, so that only tiles in sight or among the first are noted.
 */
function Preview({ item }: { item: MediaItem }) {
	seen.add(item);
	return null;
}

/**
 * The whole text has to match, or "look1" would also find "look10". The cast hides that there may
 * be no such tile, which is why tests poll for it first.
 */
const tile = (name: string) =>
	[...document.querySelectorAll<HTMLElement>("[role=toolbar] button")].find(
		({ textContent }) => textContent === name,
	) as HTMLElement;

/** The names of the tiles that show as chosen. */
const shown = () =>
	[...document.querySelectorAll("[role=toolbar] [aria-pressed=true]")].map(
		({ textContent }) => textContent,
	);

test("the last of several choices wins, however long the others take", async () => {
	const arrivals = new Map<string | undefined, () => void>();
	// Each choice hangs until the test calls its entry in `arrivals`, and then heeds its signal as
	// a real tool should.
	onChoose = async (item, signal) => {
		const id = item && itemId(item);
		await new Promise<void>((resolve) => arrivals.set(id, resolve));
		if (!signal.aborted) chosen.value = id;
	};
	for (const name of ["look0", "look1", "look2"]) {
		tile(name).click();
		// The next tap waits until this choice has begun, so that all three are under way
		// together.
		await expect.poll(() => arrivals.has(name)).toBe(true);
	}
	// None has taken effect yet: the tile shows as chosen because its choice is pending.
	await expect.poll(shown).toEqual(["look2"]);
	// The last choice arrives first. The two older ones come after it with aborted signals, and
	// must not overwrite it.
	for (const id of ["look2", "look0", "look1"]) arrivals.get(id)?.();
	await expect.poll(() => chosen.value).toBe("look2");
	await expect.poll(shown).toEqual(["look2"]);

	tile("None").click();
	// The tile for nothing passes no item, so its arrival is kept under `undefined`.
	await expect.poll(() => arrivals.has(undefined)).toBe(true);
	arrivals.get(undefined)?.();
	await expect.poll(shown).toEqual(["None"]);
});

test("an item that is not here yet shows how far it is, and can be tried again", async () => {
	const look = tile("look5");
	let answer = new Response("", { status: 404 });
	// `answer` is read at each request, so that assigning it below changes what the next try gets.
	const server = vi
		.spyOn(window, "fetch")
		.mockImplementation(async (address) =>
			address === "/asset-index.json" ? Response.json({}) : answer,
		);
	onTestFinished(() => server.mockRestore());
	look.click();
	await expect
		.poll(() => look.querySelector("[aria-label='Try Again']"))
		.toBeTruthy();
	// The failed choice is no longer pending, so the panel falls back to what held before.
	expect(shown()).toEqual(["None"]);

	let send: (bytes: string) => void = () => {};
	// `start` runs inside the constructor, so `send` is in place before the stream is used.
	const body = new ReadableStream({
		start: (controller) => {
			send = (bytes) => {
				controller.enqueue(new TextEncoder().encode(bytes));
				if (bytes === "end") controller.close();
			};
		},
	});
	// Of the 10 bytes announced, the first 7 give 70 percent; "end" brings the other 3 and closes
	// the stream.
	answer = new Response(body, { headers: { "content-length": "10" } });
	look.click();
	send("1234567");
	await expect
		.poll(() =>
			look.querySelector("[role=progressbar]")?.getAttribute("aria-valuenow"),
		)
		.toBe("70");
	// A choice does not take effect while its file is still arriving.
	expect(chosen.value).toBeUndefined();
	send("end");
	await expect.poll(() => chosen.value).toBe("look5");
	await expect.poll(() => look.querySelector("[role=progressbar]")).toBeNull();
});

test("tiles show their pictures as they come into sight, and keys lead through them", async () => {
	// The first five items render at once, and a few more may be in sight; the rest must wait.
	await expect.poll(() => seen.size).toBeGreaterThan(3);
	expect(seen.size).toBeLessThan(10);
	const last = () => [...seen].map(itemId).includes("look29");
	expect(last()).toBe(false);

	tile("None").focus();
	// From "None", two steps lead past "look0" to "look1".
	await userEvent.keyboard("{ArrowRight}{ArrowRight}{Enter}");
	await expect.poll(() => chosen.value).toBe("look1");
	await userEvent.keyboard("{End}");
	expect(document.activeElement).toBe(tile("look29"));
	await expect.poll(last).toBe(true);
	// Only one of them is a stop for the Tab key.
	await userEvent.keyboard("{Shift>}{Tab}{/Shift}");
	expect(document.activeElement?.textContent).toBe("Film");

	// In a row only the open section has tiles, so "moon" appears once the arrow key has opened
	// its tab.
	await userEvent.keyboard("{ArrowRight}");
	await expect.poll(() => tile("moon")).toBeTruthy();
	tile("moon").click();
	await expect.poll(shown).toEqual(["moon"]);
});

test("where all sections lie in one grid, tabs lead to theirs and follow the finger", async () => {
	layout.value = "wholeGrid";
	await expect.poll(() => tile("moon")).toBeTruthy();
	const grid = () => document.querySelector("[role=toolbar]") as HTMLElement;
	const tab = (name: string) =>
		[...document.querySelectorAll<HTMLElement>("[role=tab]")].find(
			({ textContent }) => textContent === name,
		) as HTMLElement;
	// Comparing the lower edges is enough for "moon", as it is the last tile of the grid.
	const isInSight = (name: string) =>
		tile(name).getBoundingClientRect().bottom <=
		grid().getBoundingClientRect().bottom;
	expect(isInSight("moon")).toBe(false);

	tab("Night").click();
	await expect.poll(() => isInSight("moon")).toBe(true);
	expect(tab("Night").ariaSelected).toBe("true");
	tile("moon").click();
	await expect.poll(shown).toEqual(["moon"]);

	// Setting `scrollTop` sends no pointer event, so this one stands for the finger that takes
	// over from the scrolling that the tab began.
	grid().dispatchEvent(new PointerEvent("pointerdown", { bubbles: true }));
	grid().scrollTop = 0;
	await expect.poll(() => tab("Film").ariaSelected).toBe("true");
	// Scrolling to another section moves the tab, but leaves the choice alone.
	expect(shown()).toEqual(["moon"]);

	// Opened again, it shows what is chosen.
	close();
	// `chosen` still holds "moon", so the new panel has to scroll to it without a tap.
	await open();
	await expect.poll(() => isInSight("moon")).toBe(true);
	expect(tab("Night").ariaSelected).toBe("true");
});
