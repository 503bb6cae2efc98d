/*
 * Runs whole flows in a browser, since pages turn by scrolling and the current one is worked out
 * from the scroll position. A helper mounts a flow of small documents and hands back ways to tap,
 * to read the pages and to see which is current. One test follows a choice through the branch to
 * the end; the other puts broken documents one by one between two good ones. Turning a page takes
 * time, so its outcome is polled.
 */
import { createRoot } from "react-dom/client";
import { expect, onTestFinished, test, vi } from "vitest";
import "../../ui/theme/theme.ts";
import { RemoteOnboardingFlow } from "./RemoteOnboardingFlow.tsx";
import type { FlowBranch } from "./remoteFlow.ts";

/** A screen with its name, what it hears of the branch, and a button for each event. */
const screen = (name: string, more = "") => `
	import core.widgets;
	widget Tap = GestureDetector(label: args.name, onTap: args.on, child: Text(text: args.name));
	widget root = Column(children: [
		Text(text: ["${name} ", data.branchIndex, "/", data.branchTotal]),
		Tap(name: "next", on: event "next" {}),
		Tap(name: "log", on: event "log" { name: "${name}" }),
		Tap(name: "back", on: event "back" {}),
		${more}
	]);
`;

/**
 * One test may call this many times, and the mounted flows stay until it ends; so pages are looked
 * up within their own place, not in the whole document.
 */
function showFlow(screens: string[], branch?: FlowBranch) {
	const place = document.body.appendChild(document.createElement("div"));
	place.style.blockSize = "600px";
	// The boundary is meant to catch errors here; the empty handler keeps React from logging them.
	const root = createRoot(place, { onCaughtError() {} });
	onTestFinished(() => {
		root.unmount();
		place.remove();
	});
	const onEvent = vi.fn();
	const onDone = vi.fn();
	root.render(
		<RemoteOnboardingFlow
			flow={{ screens, branch, progressHeader: true }}
			texts={{ t: { hello: "Hello" } }}
			fallbackPage={() => <p>Fallback</p>}
			onEvent={onEvent}
			onDone={onDone}
		/>,
	);
	const pages = () => [...place.querySelectorAll("section")];
	// click() by script also reaches buttons on inert pages, so a test can press what a user
	// can't. A missing page or button is passed over in silence.
	const tap = (page: number, name: string) =>
		[...(pages()[page]?.querySelectorAll("button") ?? [])]
			.find(({ textContent }) => textContent === name)
			?.click();
	return {
		onEvent,
		onDone,
		tap,
		/** What each page says, without its buttons. */
		texts: () =>
			pages().map((page) =>
				(
					page.querySelector("p") ?? page.querySelector("span[class*=text]")
				)?.textContent?.trim(),
			),
		/** The only one that takes taps. */
		current: () => pages().findIndex(({ inert }) => !inert),
	};
}

test("what is chosen comes next, and only the page in sight turns pages", async () => {
	// With three branch screens, 2 and 0 stay in this order; 7 and -1 are out of range and "x" is
	// no number.
	const selected = '[2, 0, 7, -1, "x"]';
	const choose = `Tap(name: "choose", on: event "next" { selected: ${selected} })`;
	const flow = showFlow(
		[screen("0", choose), screen("1", choose), screen("2")],
		{
			afterIndex: 1,
			screens: ["A", "B", "C"].map((name) => screen(name)),
		},
	);
	await expect.poll(flow.texts).toEqual(["0 /", "1 /", "2 /"]);
	// From page 2, "next" is dropped before it is told on, while "log" passes. "back" on page 0 is
	// told on but finds no page at -1.
	flow.tap(2, "next");
	flow.tap(2, "log");
	flow.tap(0, "back");
	expect(flow.current()).toBe(0);
	expect(flow.onEvent.mock.calls).toEqual([
		["pageShow", { index: 0 }],
		["log", { name: "2" }],
		["back", {}],
	]);

	// Only the page before the branch can choose.
	flow.tap(0, "choose");
	await expect.poll(flow.current).toBe(1);
	expect(flow.texts()).toHaveLength(3);
	flow.tap(1, "choose");
	await expect.poll(flow.current).toBe(2);
	// Choice 2 is C and comes first, as 0 of 2; the last page moves from place 2 to 4.
	expect(flow.texts()).toEqual(["0 /", "1 /", "C 0/2", "A 1/2", "2 /"]);
	expect(flow.onEvent).toHaveBeenLastCalledWith("pageShow", { index: 2 });

	for (const page of [2, 3]) {
		flow.tap(page, "next");
		await expect.poll(flow.current).toBe(page + 1);
	}
	expect(flow.onDone).not.toHaveBeenCalled();
	// The first "next" on the last page ends the flow; the two taps after it must not end it
	// again.
	flow.tap(4, "next");
	flow.tap(4, "next");
	flow.tap(4, "Skip");
	expect(flow.onDone.mock.calls).toEqual([["next", {}]]);
});

const good = screen("good").replaceAll(/\s+/g, " ").trim();
const root = (of: string, more = "") => `widget root = ${of}; ${more}`;
const nested = (times: number) =>
	`${"Center(child: ".repeat(times)}Text(text: "deep")${")".repeat(times)}`;
/**
 * Each widget adds two Centers and calls the next, so 60 short ones come to 120 levels, though no
 * single one is deep.
 */
const nextDeeper = (_: unknown, at: number) =>
	`widget A${at} = Center(child: Center(child: ${at < 59 ? `A${at + 1}` : "Text"}()));`;
/**
 * Doubles with each level: 20 levels down there would be 2^20 calls, over a million.
 */
const twice = "Column(children: [root(), root()])";
/**
 * loops(2) puts one loop inside another; twelve of them over nine items would make 9^12 values,
 * some 282 billion.
 */
const loops = (times: number) =>
	`${"...for a in data.l: [".repeat(times)}1${"]".repeat(times)}`;

/** None of these can be shown. */
const wrong: string[] = [
	// Cut off on the way.
	...Array.from({ length: 24 }, (_, at) =>
		good.slice(0, Math.floor((good.length * at) / 24)),
	),
	// Deep.
	root(nested(2000)),
	root("A0()", Array.from({ length: 60 }, nextDeeper).join("")),
	root(`Text(text: ${"[".repeat(5000)}1${"]".repeat(5000)})`),
	// Endless.
	root("root()"),
	root("Center(child: root())"),
	root(twice),
	root("A()", "widget A = B(); widget B = A();"),
	root("A(child: A())", "widget A = Center(child: A(child: args.child));"),
	root("switch 1 { 1: root() }"),
	// Loops within loops.
	root(`Text(text: [${loops(12)}])`).replaceAll(
		"data.l",
		`[${"1,".repeat(9)}]`,
	),
	root(
		`Column(children: [...for a in [${"1,".repeat(6000)}]: Text(text: "x")])`,
	),
	// Addresses that lead elsewhere.
	...[
		"https://example.com/a.png",
		"//example.com/a.mp4",
		"javascript:alert(1)",
		"data:image/png;base64,AAAA",
		"blob:http://localhost/a",
		"file:///etc/passwd",
		"profiles/me/secret.png",
		"remote_ui/../profiles/secret.png",
		"assets/%2e%2e/api/x.png",
		"/assets/../api/x.png",
		"assets\\\\..\\\\x.png",
	].map((path) => root(`AppImage(src: "${path}")`)),
	// Numbers that nothing can be made of.
	...["9007199254740993", "1e400", "-1e300", `0x${"F".repeat(40)}`].map(
		(number) => root(`SizedBox(width: ${number})`),
	),
	// What there is not.
	"",
	root("Text"),
	root("'Text'"),
	`${good} /* and so on`,
	`${good} ${good}`,
	"<script>alert(1)</script>",
	'{ "screens": [] }',
	"widget other = Text();",
	root("WebView(url: 'https://example.com')"),
	root("constructor()"),
	root("__proto__()"),
	`import core.io; ${good}`,
	`import app; import ${"a".repeat(250_000)};`,
];

test("a document that is wrong costs its own page only", async () => {
	for (const document of wrong) {
		const flow = showFlow([screen("before"), document, screen("after")]);
		// The message tells which document failed, cut short because one of them has 250,000
		// letters in a name.
		await expect
			.poll(flow.texts, { message: document.slice(0, 200) })
			.toEqual(["before /", "Fallback", "after /"]);
		// The broken page can still be turned to and left: its Skip button belongs to the page,
		// not to the document.
		flow.tap(0, "next");
		await expect.poll(flow.current).toBe(1);
		flow.tap(1, "Skip");
		expect(flow.onDone).toHaveBeenCalledOnce();
	}
	// An address that got as far as being loaded would be listed here.
	const addresses = performance.getEntriesByType("resource");
	expect(addresses.filter(({ name }) => name.includes("example.com"))).toEqual(
		[],
	);
});
