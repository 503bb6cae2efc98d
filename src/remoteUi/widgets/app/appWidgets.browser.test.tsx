/*
 * Renders widgets from document text in a real browser and checks computed styles, events, timing
 * and limits. Each test calls show, which wraps one widget in a flow page and draws it through
 * RemoteScreenHost. After that, turn brings the page into sight or out of it, drawn waits for the
 * result, and events holds what the widget has told. Each test gets its own element and root.
 */
import { createRoot, type Root } from "react-dom/client";
import {
	afterEach,
	beforeEach,
	expect,
	onTestFinished,
	test,
	vi,
} from "vitest";
import "../../../ui/theme/theme.ts";
import { FlowPageScope } from "../../flow/flowPage.ts";
import { RemoteScreenHost } from "../../RemoteScreenHost.tsx";

let place: HTMLElement;
let root: Root;
/**
 * In the order in which they came, so that tests can check the sequence as well as the data.
 */
let events: [name: string, data: unknown][];

beforeEach(() => {
	place = document.body.appendChild(document.createElement("main"));
	place.style.cssText = "position: fixed; inset: 0; display: grid";
	root = createRoot(place);
	events = [];
});

afterEach(() => {
	vi.useRealTimers();
	vi.restoreAllMocks();
	pager.current = null;
	root.unmount();
	place.remove();
});

/**
 * Null unless a test puts an element here; AppPinned then follows nothing.
 */
const pager = { current: null as HTMLElement | null };
const onEvent = (name: string, data: unknown) => {
	events.push([name, data]);
};

/** Has React and the browser show what has changed. */
const drawn = async () => {
	// Rendering is only scheduled by root.render, and effects may draw once more, so a single
	// frame could be too early.
	for (let frame = 0; frame < 3; frame++)
		await new Promise((done) => requestAnimationFrame(done));
};

/** A page that holds this widget. */
async function show(widget: string, isCurrent = true): Promise<HTMLElement> {
	// Made once for each show and kept across turns, as is the root, so a widget keeps its state
	// when its page leaves and returns.
	const chosen = { current: undefined };
	const draw = (isCurrent: boolean) =>
		root.render(
			<FlowPageScope value={{ index: 0, isCurrent, pager, chosen }}>
				<RemoteScreenHost
					screen={`widget root = ${widget};`}
					data={noData}
					fallback={() => <h1>Something else</h1>}
					onEvent={onEvent}
				/>
			</FlowPageScope>,
		);
	draw(isCurrent);
	turn = async (isCurrent) => {
		draw(isCurrent);
		await drawn();
	};
	await drawn();
	// The outermost element of the widget, whose style and animations the tests read.
	return place.firstElementChild as HTMLElement;
}
/**
 * One object for all draws, so the data is not a new value each time.
 */
const noData = {};
/** The page comes into sight, or leaves it. */
let turn: (isCurrent: boolean) => Promise<void>;

const buttons = () => [...place.querySelectorAll("button")];

// Colours are integers with alpha first: 0x80 is 128 of 255, which the browser writes as 0.5. Text
// is a colour only as a known name after a dollar sign, and capitals count. An unknown style such
// as 'toString' falls back to the default size, and weights stay between 100 and 900.
test.each([
	["AppText(text: 'a', color: 0xFF00FF00)", "color", "rgb(0, 255, 0)"],
	["AppText(text: 'a', color: 0x8000FF00)", "color", "rgba(0, 255, 0, 0.5)"],
	["AppText(text: 'a', color: '#00ff00')", "color", "rgb(255, 255, 255)"],
	["AppText(text: 'a', color: '$Primary')", "color", "rgb(255, 255, 255)"],
	["AppText(text: 'a', color: '$primary')", "color", "rgb(255, 110, 113)"],
	["AppText(text: 'a', size: 12)", "font-size", "12px"],
	["AppText(text: 'a', size: 12.0)", "font-size", "12px"],
	["AppText(text: 'a', style: 'titleLarge')", "font-size", "22px"],
	["AppText(text: 'a', style: 'toString')", "font-size", "14px"],
	["AppText(text: 'a', weight: 450)", "font-weight", "400"],
	["AppText(text: 'a', weight: -300)", "font-weight", "100"],
	["AppText(text: 'a', weight: 99999)", "font-weight", "900"],
	["AppText(text: 'a', align: 'Center')", "text-align", "start"],
	["AppKenBurns(radius: 9)", "border-radius", "9px"],
	["AppTilt(rotateDeg: -4, child: AppPill())", "rotate", "-4deg"],
	// 800.0 is no duration.
	[
		"AppReveal(durationMs: 800.0, child: AppPill())",
		"animation-duration",
		"1.4s",
	],
	[
		"AppReveal(durationMs: 800, child: AppPill())",
		"animation-duration",
		"0.8s",
	],
])("%s has the %s %s", async (widget, property, value) => {
	const look = getComputedStyle(await show(widget));
	// Given a string, toMatch looks for it anywhere in the value.
	expect(look.getPropertyValue(property)).toMatch(value);
});

test("choices tell what is chosen, from the first on", async () => {
	// Only 2 survives of the first selection: 9 lies past the four items, 'x' is no integer and -1
	// is no place.
	await show(`AppMultiSelect(
		initialSelected: [2, 9, 'x', -1],
		onToggle: event 'toggle' {}, onSelection: event 'selection' {},
		onContinue: event 'next' { selected: 'mine', more: 1 },
		items: [{title: 'a'}, {title: 'b'}, {title: 'c'}, {title: 'd'}]
	)`);
	const [, second, third] = buttons();
	second?.click();
	await drawn();
	third?.click();
	await drawn();
	// While something is chosen, the last button is the one that goes on. The tap after it clears
	// the selection, and the button goes with it.
	buttons().at(-1)?.click();
	second?.click();
	await drawn();
	// The widget's own selected replaces the 'mine' that the document gave, while more is passed
	// through untouched.
	expect(events).toEqual([
		["selection", { selected: [2] }],
		["toggle", { index: 1, selected: 1 }],
		["selection", { selected: [1, 2] }],
		["toggle", { index: 2, selected: 0 }],
		["selection", { selected: [1] }],
		["next", { selected: [1], more: 1 }],
		["toggle", { index: 1, selected: 0 }],
		["selection", { selected: [] }],
	]);
	// Nothing is chosen: there is no way on.
	expect(buttons()).toHaveLength(4);
});

test("the first tap on a list decides, until the page is seen again", async () => {
	// Even a beat of 0 goes through a timer, so the pick arrives only while drawn waits.
	await show(`AppSelectList(
		beatMs: 0, onSelect: event 'pick' {}, items: [{label: 'a'}, {label: 'b'}]
	)`);
	const choose = async (at: number) => {
		buttons()[at]?.click();
		await drawn();
	};
	await choose(1);
	await choose(0);
	expect(events).toEqual([["pick", { index: 1 }]]);
	// Only the return unlocks the list; without this turn the third tap would be ignored like the
	// second.
	await turn(false);
	await turn(true);
	await choose(0);
	expect(events.at(-1)).toEqual(["pick", { index: 0 }]);
});

// The times are counted from when the page is seen. The first case ticks at 2000 and 2800 and is
// done at 3600. The second has no steps and no firstMs, so it waits 500 twice.
test.each([
	["steps: [{label: 'a'}, {label: 'b'}], firstMs: 2000", [2000, 2800, 3600]],
	["steps: [], stepMs: 500", [500, 1000]],
])("preparing with %s is done once, while it is seen", async (given, times) => {
	// Only these two are faked: drawn needs real animation frames and would otherwise never
	// return.
	vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout"] });
	await show(`AppPreparing(${given}, onDone: event 'done' {})`, false);
	// Time out of sight must not count; if it did, the first wait would be over before the page is
	// turned to.
	vi.advanceTimersByTime(10_000);
	await turn(true);
	let now = 0;
	for (const [at, time] of times.entries()) {
		// Stops one millisecond short, for example 2800 - 2000 - 1 = 799, to show that nothing is
		// told early. The last millisecond then sets the timer off.
		vi.advanceTimersByTime(time - now - 1);
		await drawn();
		expect(events).toEqual([]);
		vi.advanceTimersByTime(1);
		await drawn();
		now = time;
		const ticks = place.querySelectorAll("li [class*=tick]").length;
		// Ticks run 1, 2, 2 for two steps, since the last round adds none, and stay at 0 for an
		// empty list.
		expect(ticks).toBe(Math.min(at + 1, place.querySelectorAll("li").length));
	}
	expect(events).toEqual([["done", {}]]);
	// A long wait afterwards shows that no further timer reports it again.
	vi.advanceTimersByTime(10_000);
	await drawn();
	expect(events).toHaveLength(1);
});

const picture = "assets/home/words.poster.jpg";
test.each([
	`AppHalo()`,
	`AppParticles(positions: [{}])`,
	`AppParticles()`,
	`AppKenBurns(src: '${picture}')`,
	`AppBeforeAfter(before: '${picture}')`,
	`AppSlideshow(srcs: ['${picture}', '${picture}'])`,
	`AppSlideshow(mode: 'marquee', srcs: ['${picture}'])`,
	`AppGradientButton(label: 'a', pulse: true)`,
	`AppReveal(child: AppPill())`,
	`AppMultiSelect(items: [{title: 'a'}])`,
])("%s moves only while its page is seen", async (widget) => {
	// Animations with shimmer in their name are left out below, so they may run in either state.
	const element = await show(widget, false);
	const states = () =>
		element
			.getAnimations({ subtree: true })
			.filter((animation) => !/shimmer/.test(nameOf(animation)))
			.map(({ playState }) => playState);
	// Asking for a paused one first proves that there is an animation at all; without it a widget
	// that never moves would pass.
	expect(states()).toContain("paused");
	expect(states()).not.toContain("running");
	await turn(true);
	expect(states()).toContain("running");
	expect(states()).not.toContain("paused");
});
const nameOf = (animation: Animation) =>
	animation instanceof CSSAnimation ? animation.animationName : "";

test.each([
	// [so far the pages have gone, what is pinned, where it is seen on its page]
	["ltr", 0, "pinNext: true, pinPrev: true", "none", "visible"],
	["ltr", 40, "pinNext: true", "40px", "visible"],
	["ltr", 60, "pinNext: true", "60px", "hidden"],
	["ltr", 40, "pinPrev: true", "none", "visible"],
	["rtl", -40, "pinNext: true", "-40px", "visible"],
])(
	"in a page that is %s and %d px away, %s keeps its place",
	async (direction, way, pins, translate, visibility) => {
		// A window of 100px over 300px of pages. The page has index 0, so the scroll position is
		// its distance: 40 is under half the width and stays visible, 60 is over it and hides.
		// From right to left, scrollLeft goes below zero.
		pager.current = document.createElement("div");
		pager.current.style.cssText = `direction: ${direction}; width: 100px; overflow: auto`;
		pager.current.innerHTML = '<p style="width: 300px">Pages</p>';
		place.after(pager.current);
		onTestFinished(() => pager.current?.remove());
		const pinned = await show(`AppPinned(${pins}, child: AppPill())`);
		// Scrolled after the widget is mounted, so it is the scroll listener that has to move it.
		pager.current.scrollLeft = way;
		await drawn();
		const look = getComputedStyle(pinned);
		expect([look.translate, look.visibility]).toEqual([translate, visibility]);
	},
);

test("cards go on by themselves, and none comes from the far side", async () => {
	await show(`AppCoverflow(dots: true, intervalMs: 1, transitionMs: 0, items: [
		{title: 'a'}, {title: 'b'}, {title: 'c'}
	])`);
	const middle = () => place.querySelector("[aria-current=true]")?.textContent;
	// Gathers the different texts seen in the middle, however often each is polled.
	const seen = new Set<string>();
	await expect
		.poll(() => seen.add(middle() ?? "").size, { interval: 20 })
		.toBe(3);
	await turn(false);
	buttons()[1]?.click();
	await drawn();
	expect(middle()).toBe("b");
});

test.each([
	"https://evil.example/a.png",
	"//evil.example/a.png",
	"/etc/a.png",
	"assets/../api/a.png",
	"assets/%2e%2e/a.png",
	"assets\\\\a.png",
	"projects/mine.png",
	"data:image/png;base64,AAAA",
	"remote_ui/./a.png",
])("no picture is shown from %j", async (path) => {
	// Keeps the messages of the expected failures out of the output; afterEach restores both.
	vi.spyOn(console, "error").mockImplementation(() => {});
	vi.spyOn(console, "warn").mockImplementation(() => {});
	await show(`AppImage(src: "${path}")`);
	// Refusing the path is not enough: the whole screen must give way to the fallback.
	expect(place.querySelector("img, video")).toBeNull();
	expect(place.textContent).toBe("Something else");
});

test.each([
	["dots", "AppDots(count: 1000000000)"],
	["fewer dots than none", "AppDots(count: -5)"],
	["particles", `AppParticles(positions: [${"{},".repeat(2000)}])`],
	[
		"pictures that have no width",
		`AppSlideshow(mode: 'marquee', itemWidth: 0.0001, gap: 0, srcs: [${"'',".repeat(900)}])`,
	],
	[
		"pictures at once",
		`AppSlideshow(intervalMs: 0, srcs: [${"'',".repeat(900)}])`,
	],
	[
		"cards that never rest",
		`AppCoverflow(height: 0, intervalMs: -1, items: [${"{},".repeat(900)}])`,
	],
	["time", "AppPreparing(stepMs: -1, firstMs: 99999999999999)"],
])("too many %s take no phone's breath away", async (_, widget) => {
	await show(widget);
	expect(place.textContent).not.toContain("Something else");
	// Counts every element in the page, so a list of 900 or 2000 entries has to be cut off well
	// before each gets its own few elements.
	expect(place.querySelectorAll("*").length).toBeLessThan(1000);
});

test("what lays a page out takes the room that it is told", async () => {
	const box = (color: string) =>
		`Container(width: 100, height: 40, color: ${color})`;
	await show(`SizedBox(width: 250, child: Column(crossAxisAlignment: "stretch", children: [
		Wrap(spacing: 10, runSpacing: 5, children: [${box("0xFF000001")}, ${box("0xFF000002")}, ${box("0xFF000003")}]),
		Row(children: [${box("0xFF000004")}, Spacer(), ${box("0xFF000005")}]),
		Opacity(opacity: 0.5, child: ${box("0xFF000006")}),
		SizedBox(width: 90, child: AspectRatio(aspectRatio: 1.5, child: Container(color: 0xFF000007))),
		SizedBox(width: 150, child: ListView(scrollDirection: "horizontal", children: [${box("0xFF000008")}, ${box("0xFF000009")}])),
		Container(width: 100, height: 40, color: "$onPrimary"),
	]))`);
	// In document order, so the index is one less than the number in the colour; the last box, at
	// 9, has a named colour.
	const boxes = [...place.querySelectorAll<HTMLElement>("[style*=background]")];
	const places = boxes.map((box) => box.getBoundingClientRect());
	const at = (index: number) => places[index] as DOMRect;
	// Three boxes and two gaps need 320px of the 250, so the third wraps: 100 + 10 across for the
	// second, 40 + 5 down for the third.
	expect([at(1).x - at(0).x, at(2).y - at(0).y]).toEqual([110, 45]);
	expect(at(2).x).toBe(at(0).x);
	expect(at(4).right - at(3).left).toBe(250);
	expect(getComputedStyle(boxes[5]?.parentElement as Element).opacity).toBe(
		"0.5",
	);
	// The height follows from the ratio: 90 / 1.5 = 60.
	expect([at(6).width, at(6).height]).toEqual([90, 60]);
	const list = boxes[7]?.parentElement as HTMLElement;
	// Two boxes of 100px keep their width in a list of 150px, which scrolls instead of squeezing
	// them.
	expect([list.clientWidth, list.scrollWidth]).toEqual([150, 200]);
	expect(getComputedStyle(boxes[9] as Element).backgroundColor).toBe(
		"rgb(255, 255, 255)",
	);
});
