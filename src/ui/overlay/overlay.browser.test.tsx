/*
 * Drives the overlay stack in a real browser: the tests open layers, move through the page's own
 * history, and compare the stack with what stands in the document. They share the one `layers`
 * stack and a React root, which the hooks set up before a test and clear after it. History moves,
 * rendering and focus all come later than the call that causes them, so the steps wait for
 * `settled`, for `popstate`, or poll the document. An expectation placed before such a wait would
 * read the state from before the change.
 */
import { useState } from "react";
import { createRoot, type Root } from "react-dom/client";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import "../theme/theme.css";
import { Spinner } from "../components/Spinner.tsx";
import { showAppDialog, showSheet } from "./dialogs.ts";
import { LayerHost } from "./LayerHost.tsx";
import { LayerStack, layers } from "./layerStack.ts";
import { overlayPanel, showOverlayPanel } from "./overlayPanel.ts";
import { currentToast, showToast } from "./toasts.ts";
import { useBackCloses, useHeldBack } from "./useLayer.ts";

let root: Root;

// The stack is tied to the history before the first screen is shown, for `showFirst` already
// reports its depth and screens there.
beforeEach(async () => {
	const place = document.body.appendChild(document.createElement("div"));
	root = createRoot(place);
	await layers.connect();
	// `layers` outlives a test, so from the second test on this replaces the Home of the test
	// before, which then goes to `leaving`.
	layers.showFirst({ content: <button type="button">Home</button> });
	root.render(<LayerHost />);
	await layers.settled();
	await expect.poll(() => button("Home")).toBeTruthy();
});

// Real timers return first, since a timer that the clean-up waits for would stand still under fake
// ones. `closeToFirst` leaves the first screen, which the next `beforeEach` replaces.
afterEach(async () => {
	vi.useRealTimers();
	vi.restoreAllMocks();
	layers.closeToFirst();
	await layers.settled();
	layers.disconnect();
	root.unmount();
	document.body.replaceChildren();
});

/**
 * The whole text must match, case included. Undefined means that no such button is in the
 * document; one in a layer that is still moving out is found as well.
 */
function button(name: string): HTMLButtonElement | undefined {
	return [...document.querySelectorAll("button")].find(
		(button) => button.textContent === name,
	);
}

/**
 * `saved` lets the screen open again after a reload and gives `openNames` its name; the button
 * carries the same name into the document.
 */
function openScreen(name: string) {
	return layers.show<string>({
		kind: "screen",
		saved: { route: name, args: {} },
		content: <button type="button">{name}</button>,
	});
}

/** Resolves once the browser stands on another entry of its history. */
function moved(): Promise<unknown> {
	return new Promise((done) =>
		window.addEventListener("popstate", done, { once: true }),
	);
}

/** The phone's back gesture. */
async function goBack(): Promise<void> {
	// Steps that the stack still has to make in the history come first. Otherwise their `popstate`
	// could be taken for that of the gesture.
	await layers.settled();
	const isBack = moved();
	history.back();
	await isBack;
	await layers.settled();
}

function openNames(): string[] {
	// Layers without `saved` show up by their kind, so a dialog above the editor gives "editor",
	// "dialog".
	return layers.open.map(({ options }) => options.saved?.route ?? options.kind);
}

test("back closes what is on top, one at a time", async () => {
	openScreen("editor");
	// Going back calls `close` without a result, which is why the promises below give undefined
	// and not an answer.
	const dialog = showAppDialog<string>(<h2>Sure?</h2>);
	const sheet = showSheet<string>((close) => (
		<button type="button" onClick={() => close("picked")}>
			Pick
		</button>
	));
	await goBack();
	expect(await sheet).toBeUndefined();
	expect(openNames()).toEqual(["editor", "dialog"]);
	await goBack();
	expect(await dialog).toBeUndefined();
	expect(openNames()).toEqual(["editor"]);
	// Going forward brings nothing back, and disturbs nothing.
	const isForward = moved();
	history.forward();
	await isForward;
	await layers.settled();
	expect(openNames()).toEqual(["editor"]);
	await goBack();
	expect(openNames()).toEqual([]);
});

test("what moves without end stands still while another screen hides it", async () => {
	layers.show({ kind: "screen", content: <Spinner size={32} /> });
	// Only endless animations count, which keeps a layer's own move into sight out of the list.
	// "paused" also tells that the hidden screen is still laid out: under `display: none` its
	// animation would be missing from the list.
	const moves = () =>
		document
			.getAnimations()
			.filter(({ effect }) => effect?.getTiming().iterations === Infinity)
			.map(({ playState }) => playState);
	await expect.poll(moves).toEqual(["running"]);
	openScreen("Above");
	await expect.poll(moves).toEqual(["paused"]);
	await goBack();
	await expect.poll(moves).toEqual(["running"]);
});

test("what closes by itself takes nothing else along, also under a back gesture", async () => {
	const editor = openScreen("editor");
	const dialog = layers.show<string>({ kind: "dialog", content: "Saving" });
	const settings = openScreen("settings");
	await layers.settled();

	// The dialog lies in the middle, at 1 of 0 to 2, so the stack reports "remove" instead of
	// "pop" and settings stays on top.
	dialog.close("done");
	expect(await dialog.closed).toBe("done");
	expect(openNames()).toEqual(["editor", "settings"]);
	await goBack();
	expect(openNames()).toEqual(["editor"]);
	expect(settings.isOpen).toBe(false);

	// The dialog ends in the very moment in which the user goes back from it.
	const notice = layers.show({ kind: "dialog", content: "Notice" });
	await layers.settled();
	const isBack = moved();
	// `history.back()` only asks for the move, so `close` runs before `popstate`. By then the
	// stack is down to the editor, and the gesture must not close that too.
	history.back();
	notice.close();
	await isBack;
	await layers.settled();
	expect(editor.isOpen).toBe(true);
	await goBack();
	expect(editor.isOpen).toBe(false);
});

test("a question that waited for the last screen to close stays after the back gesture", async () => {
	openScreen("editor");
	await layers.settled();
	let question: Promise<unknown> | undefined;
	// Listeners run while the stack is still going through the layers that the gesture closes. It
	// walks a copy taken beforehand, so the new dialog is not among them. `??=` asks once, however
	// often the stack notifies.
	const stop = layers.listen(() => {
		if (layers.open.length === 0) question ??= showAppDialog("Update?");
	});
	await goBack();
	stop();
	expect(openNames()).toEqual(["dialog"]);
	await goBack();
	expect(await question).toBeUndefined();
	expect(openNames()).toEqual([]);
});

test("the second of two taps closes nothing and reaches nothing beneath", async () => {
	/** What a finger on the screen's upper edge would tap. */
	const tapped = () => document.elementFromPoint(5, 5) as HTMLElement;
	// Anything still moving out from before could lie over the tapped point.
	await expect.poll(() => layers.leaving.length).toBe(0);
	const sheet = layers.show({ kind: "sheet", content: "Export" });
	await expect.poll(() => document.body.textContent).toContain("Export");
	tapped().click();
	expect(sheet.isOpen).toBe(true);
	// The first tap came while the barrier was still appearing. Once its own animations are over,
	// the same tap closes the sheet.
	await Promise.all(
		tapped()
			.getAnimations()
			.map(({ finished }) => finished),
	);
	tapped().click();
	expect(sheet.isOpen).toBe(false);

	const home = button("Home") as HTMLButtonElement;
	// Home fills its surroundings, so the point hits it as soon as nothing covers it. That makes a
	// tap slipping through visible.
	Object.assign(home.style, { position: "absolute", inset: 0 });
	await expect.poll(tapped).toBe(home);
	const editor = openScreen("editor");
	await expect.poll(() => button("editor")).toBeTruthy();
	editor.close();
	await expect
		.poll(() => document.querySelector("[data-leaving]"))
		.toBeTruthy();
	// The closed screen must still catch taps while it moves out; Home is within reach only after
	// that.
	expect(tapped()).not.toBe(home);
	await expect.poll(tapped).toBe(home);
});

test("one dialog after another, and many at once, keep history and stack together", async () => {
	for (let i = 0; i < 5; i++) {
		const dialog = showAppDialog<number>((close) => (
			<button type="button" onClick={() => close(i)}>{`Choose ${i}`}</button>
		));
		await expect.poll(() => button(`Choose ${i}`)).toBeTruthy();
		button(`Choose ${i}`)?.click();
		expect(await dialog).toBe(i);
	}
	const before = history.length;
	const opened = ["a", "b", "c"].map(openScreen);
	await layers.settled();
	// Three layers may add three entries at most. It can be fewer, because a new entry takes the
	// place of those that lie ahead after going back.
	expect(history.length).toBeLessThanOrEqual(before + 3);
	layers.closeToFirst();
	expect(opened.some(({ isOpen }) => isOpen)).toBe(false);
	// This opens without waiting for the three closings to reach the history. One step back must
	// still lead from "d" to the first screen.
	openScreen("d");
	await goBack();
	expect(openNames()).toEqual([]);
});

test.each(["with the browser's Navigation API", "without it"])(
	"any order of opening, closing and going back holds, %s",
	async (mode) => {
		// The property is hidden behind undefined for one of the two runs. It has to stay
		// configurable, or the descriptor kept here could not be put back at the end.
		const navigation = Object.getOwnPropertyDescriptor(window, "navigation");
		if (mode === "without it")
			Object.defineProperty(window, "navigation", {
				value: undefined,
				configurable: true,
			});
		// A fixed seed gives the same steps on every run, so a failure can be repeated. The first
		// draw is 7 * 16807 = 117649, and 117649 % 5 = 4. That would be going back, but nothing is
		// open yet, so a layer opens; the next draw, 1977326743 % 4 = 3, makes it a panel.
		let seed = 7;
		const random = (below: number) => {
			seed = (seed * 16807) % 2147483647;
			return seed % below;
		};
		const expected: unknown[] = [];
		for (let step = 0; step < 120; step++) {
			const action = random(5);
			// 0 and 1 open, 2 and 3 close a layer anywhere, 4 goes back. With nothing open it has
			// to open something, as going back from the first screen would leave the page.
			if (action < 2 || expected.length === 0) {
				const kind = (["screen", "dialog", "sheet", "panel"] as const)[
					random(4)
				];
				expected.push(layers.show({ kind: kind ?? "screen", content: step }));
			} else if (action < 4) {
				// `expected` is a plain list that undergoes the same changes; `splice` takes out
				// the very layer that is closed.
				const [layer] = expected.splice(random(expected.length), 1);
				(layer as { close: () => void }).close();
			} else {
				await goBack();
				expected.pop();
			}
			// Waiting only about one time in three lets history steps pile up across several
			// actions.
			if (random(3) === 0) await layers.settled();
			expect(layers.open).toEqual(expected);
		}
		await layers.settled();
		// Beyond the stack itself, the depth noted in the browser's current entry must have come
		// out right.
		expect(history.state.back.depth).toBe(expected.length);
		if (navigation) Object.defineProperty(window, "navigation", navigation);
	},
);

test("a reload keeps the screens that can open again and drops the rest", async () => {
	openScreen("editor");
	showAppDialog("Question");
	openScreen("settings");
	layers.show({ kind: "screen", content: "Waits for a result" });
	openScreen("lost with it");
	await layers.settled();

	// The page starts anew on the same history entry.
	layers.disconnect();
	// A new stack has nothing open, like that of a freshly loaded page, while the history entry
	// and its state are still there.
	const again = new LayerStack();
	const before = history.length;
	const entry = window.navigation.currentEntry?.index ?? 0;
	await again.connect(async (saved) => {
		// The dialog is left out as it is no screen. The third screen has no `saved`, and so "lost
		// with it" above it is dropped although it has one.
		expect(saved.map(({ route }) => route)).toEqual(["editor", "settings"]);
		for (const screen of saved)
			again.show({ kind: "screen", saved: screen, content: screen.route });
	});
	await again.settled();
	// It went back to the screens' own entries instead of adding some.
	expect(history.length).toBe(before);
	// Five layers were open and two came back, so the browser stands 5 - 2 = 3 entries further
	// back.
	expect(window.navigation.currentEntry?.index).toBe(entry - 3);
	const back = async () => {
		const isBack = moved();
		history.back();
		await isBack;
		await again.settled();
		return again.open.map(({ options }) => options.saved?.route);
	};
	expect(await back()).toEqual(["editor"]);
	expect(await back()).toEqual([]);
	again.disconnect();
	// The clean-up works with `layers`, which still holds the five layers, so it is tied to the
	// history again.
	await layers.connect();
});

/**
 * Two things stand between the back gesture and closing: an open panel, and unsaved work that
 * holds back once. Asking clears `unsaved`, so the next gesture goes through.
 */
function Editor({ asked }: { asked: () => void }) {
	const [panel, setPanel] = useState(false);
	const [unsaved, setUnsaved] = useState(true);
	useBackCloses(panel, () => setPanel(false));
	useHeldBack(unsaved, () => {
		asked();
		setUnsaved(false);
	});
	return (
		<button type="button" onClick={() => setPanel(true)}>
			{panel ? "Panel open" : "Open panel"}
		</button>
	);
}

test("a screen can hold back, and its open parts close before it", async () => {
	const asked = vi.fn();
	const editor = layers.show<string>({
		kind: "screen",
		content: <Editor asked={asked} />,
	});
	await expect.poll(() => button("Open panel")).toBeTruthy();
	button("Open panel")?.click();
	await expect.poll(() => button("Panel open")).toBeTruthy();

	// Three gestures follow: the first closes the panel without asking, the second asks and leaves
	// the editor open, the third closes it.
	await goBack();
	await expect.poll(() => button("Open panel")).toBeTruthy();
	expect(asked).not.toHaveBeenCalled();

	await goBack();
	expect(asked).toHaveBeenCalledOnce();
	expect(editor.isOpen).toBe(true);
	await goBack();
	expect(editor.isOpen).toBe(false);
	expect(asked).toHaveBeenCalledOnce();
});

/**
 * It holds back for as long as it is shown, so the gesture can only ever lead to the question.
 */
function Exporting() {
	useHeldBack(true, () => {
		void showAppDialog(<h2>Stop exporting?</h2>);
	});
	return null;
}

test("a screen that holds back may ask a question", async () => {
	const screen = layers.show({ kind: "screen", content: <Exporting /> });
	await layers.settled();
	// `onBack` is there only after the component has rendered. A gesture before that would simply
	// close the screen.
	await expect.poll(() => screen.onBack).toBeDefined();
	await goBack();
	await layers.settled();
	expect(layers.open.at(-1)?.options.kind).toBe("dialog");
	// This calls `close` on the layers and passes over `onBack`, so even a screen that holds back
	// goes.
	layers.closeToFirst();
	await layers.settled();
});

test("a dialog takes the focus, keeps the rest out of reach, and gives it back", async () => {
	// The layer notes what has the focus when it is made, so Home needs it before the dialog
	// opens.
	button("Home")?.focus();
	const dialog = showAppDialog<string>(<h2>Delete this project?</h2>);
	await expect
		.poll(() => document.activeElement?.getAttribute("role"))
		.toBe("dialog");
	const frame = document.activeElement as HTMLElement;
	const heading = document.getElementById(
		frame.getAttribute("aria-labelledby") ?? "",
	);
	expect(heading?.textContent).toBe("Delete this project?");
	expect(button("Home")?.closest("[inert]")).toBeTruthy();

	frame.dispatchEvent(
		new KeyboardEvent("keydown", { key: "Escape", bubbles: true }),
	);
	expect(await dialog).toBeUndefined();
	// Home is inert while the dialog is open and can take the focus only once that is lifted,
	// hence the poll.
	await expect.poll(() => document.activeElement).toBe(button("Home"));
	await expect.poll(() => document.querySelector("[role=dialog]")).toBeNull();
});

/** Moves a finger down over the sheet in steps of 20 pixels, one each frame. */
async function pull(sheet: Element, distance: number): Promise<void> {
	const touch = (type: string, clientY: number) => {
		const finger = new Touch({ identifier: 1, target: sheet, clientY });
		// As with a real finger, the list of touches is empty once it has been lifted.
		const touches = type === "touchend" ? [] : [finger];
		const init = { bubbles: true, cancelable: true, touches };
		sheet.dispatchEvent(new TouchEvent(type, init));
	};
	touch("touchstart", 0);
	for (let y = 20; y <= distance; y += 20) {
		touch("touchmove", y);
		await new Promise(requestAnimationFrame);
	}
	// It rests before it lets go.
	await new Promise((done) => setTimeout(done, 100));
	// A last move to the same place ends the pull at rest, so that the distance is tested and not
	// a flick.
	touch("touchmove", distance);
	touch("touchend", distance);
}

test("a sheet can be pulled down, unless its content scrolls with the finger", async () => {
	// The height makes the sheet scrollable, without which `scrollTop = 500` below would have no
	// effect.
	const picked = showSheet(
		<div style={{ minHeight: 3000 }}>
			<h2>Languages</h2>
		</div>,
	);
	await expect.poll(() => document.querySelector("h2")).toBeTruthy();
	const sheet = document.querySelector("[role=dialog]") as HTMLElement;
	// 100 pixels are too few: the sheet stays and moves back into place, leaving no `translate`
	// behind.
	await pull(sheet, 100);
	expect(openNames()).toEqual(["sheet"]);
	expect(sheet.style.translate).toBe("");
	sheet.scrollTop = 500;
	await pull(sheet, 600);
	expect(openNames()).toEqual(["sheet"]);
	// Touch events made by a script scroll nothing, so the position is set by hand. At the upper
	// end the same 600 pixels now close the sheet.
	sheet.scrollTop = 0;
	await pull(sheet, 600);
	expect(await picked).toBeUndefined();
});

test("the focus finds its way back past openers that are gone", async () => {
	const home = button("Home") as HTMLButtonElement;
	home.focus();
	// `close` can be taken off the layer because it is an arrow function that keeps its `this`.
	const close = layers.show({
		kind: "sheet",
		content: <button type="button">Export</button>,
	}).close;
	await expect.poll(() => button("Export")).toBeTruthy();
	button("Export")?.focus();
	// The openers form a chain: Export opened this screen, and Home opened the sheet around
	// Export. With Export gone, the search climbs from it to its sheet and finds Home.
	const screen = openScreen("progress");
	await expect.poll(() => button("progress")).toBeTruthy();
	close();
	await expect.poll(() => button("Export")).toBeUndefined();
	screen.close();
	await expect.poll(() => document.activeElement).toBe(home);

	// It rests until what it has begun is over.
	const dialog = showAppDialog(<h2>Saved</h2>);
	await expect.poll(() => document.activeElement).not.toBe(home);
	// A disabled button refuses the focus, so the first try to return it fails and the button is
	// watched instead.
	home.disabled = true;
	layers.back();
	await dialog;
	// Leaves time for that first try. Were the button enabled sooner, the ordinary return would do
	// and the waiting would go untested.
	await new Promise((done) => setTimeout(done));
	home.disabled = false;
	await expect.poll(() => document.activeElement).toBe(home);
});

test("toasts follow each other without repeating, and close only themselves", async () => {
	openScreen("editor");
	const first = showToast("Saved");
	const second = showToast("No connection", false);
	// The same text as the toast that waits. Were it queued too, "No connection" would show again
	// where the status is expected to be empty.
	showToast("No connection", false);
	const shown = () =>
		document.querySelector("[role=status]")?.textContent.trim();
	await expect.poll(shown).toBe("Saved");
	// A toast is no layer: the gesture closes the editor beneath and leaves the toast out of it.
	await goBack();
	expect(openNames()).toEqual([]);
	openScreen("settings");
	await first;
	await expect.poll(shown).toBe("No connection");
	button("No connection")?.click();
	await second;
	await expect.poll(shown).toBe("");
	expect(openNames()).toEqual(["settings"]);
});

test("a toast waits for whoever looks elsewhere", async () => {
	vi.useFakeTimers();
	const hidden = vi.spyOn(document, "hidden", "get");
	const look = (isAway: boolean) => {
		hidden.mockReturnValue(isAway);
		document.dispatchEvent(new Event("visibilitychange"));
	};
	// The page counts as hidden before the toast comes, so its time does not begin to run; a
	// minute passes without effect. Looking again starts the full time.
	look(true);
	const read = showToast("It has failed", false);
	await vi.advanceTimersByTimeAsync(60_000);
	expect(currentToast.value?.text).toBe("It has failed");
	look(false);
	await vi.advanceTimersByTimeAsync(60_000);
	await read;
	expect(currentToast.value).toBeUndefined();
});

test("the notice at the top gives way to the next one and leaves by itself", async () => {
	const shown = () =>
		[...document.querySelectorAll("[role=status] p")].map((p) => p.textContent);
	showOverlayPanel("Too short", { id: "short" });
	await expect.poll(shown).toEqual(["Too short"]);
	// The id and the offset, 0, are the same, so the call returns early. Neither the new text nor
	// the 10 milliseconds apply, which the wait of 50 shows.
	showOverlayPanel("Too short, again", { id: "short", displayTime: 10 });
	await new Promise((done) => setTimeout(done, 50));
	expect(shown()).toEqual(["Too short"]);
	// It may be gone before anyone looks.
	const seen: unknown[] = [];
	const changes = new MutationObserver(() => seen.push(shown()));
	changes.observe(document.body, { childList: true, subtree: true });
	// Whoever waits for a free place does not find one in between.
	const ids: unknown[] = [];
	const stop = overlayPanel.listen(() => ids.push(overlayPanel.value?.id));
	showOverlayPanel("Done", { id: "done", displayTime: 200 });
	await expect.poll(() => seen).toContainEqual(["Done"]);
	await expect.poll(shown).toEqual([]);
	changes.disconnect();
	stop();
	// The old notice starts to leave ("short"), the new one takes its place ("done"), leaves after
	// its 200 milliseconds ("done"), and is taken away (undefined). An undefined before the first
	// "done" would be a free place in between.
	expect(ids).toEqual(["short", "done", "done", undefined]);
});

test("pushing the notice away is heard, and its time running out is not", async () => {
	const refused: string[] = [];
	const offer = (id: string, displayTime?: number) =>
		showOverlayPanel(id, { id, displayTime, onRefuse: () => refused.push(id) });
	const panel = () => document.querySelector("[role=status] > :has(p)");
	offer("ignored", 50);
	await expect.poll(panel).toBeTruthy();
	await expect.poll(panel).toBeNull();
	// Without a display time nothing but the push can take it away.
	offer("pushed");
	await expect.poll(panel).toBeTruthy();
	// The finger goes 4 pixels up, from 100 to 96, with hardly any time between the events; so
	// short a push has to be enough.
	for (const [type, clientY] of [
		["pointerdown", 100],
		["pointermove", 96],
		["pointerup", 96],
	] as const)
		panel()?.dispatchEvent(
			new PointerEvent(type, { bubbles: true, buttons: 1, clientY }),
		);
	await expect.poll(panel).toBeNull();
	// "ignored" left when its time ran out and must not be in the list, although it had the same
	// kind of `onRefuse`.
	expect(refused).toEqual(["pushed"]);
});
