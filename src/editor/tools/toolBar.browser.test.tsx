/*
 * Renders the tool bar in a real browser at several viewport sizes and measures the layout: whole
 * captions, an open panel that fills its column, a refusal that shifts no control, and a tip that
 * comes once. The tests put a fresh element into the body, give the bar a Toolbox and render
 * within flushSync, so that the DOM can be queried on the next line. Where an open tool is needed,
 * openTool sets it up and waits for the panel's animations before anything is measured.
 */
import "../../ui/theme/theme.ts";
import { flushSync } from "react-dom";
import { createRoot } from "react-dom/client";
import { afterEach, expect, it } from "vitest";
import { page } from "vitest/browser";
import { ValueNotifier } from "../../platform/notifier.ts";
import { ToolIconButton } from "../../ui/components/ToolIconButton.tsx";
import { said } from "../../ui/overlay/said.ts";
import { ToolBar } from "./ToolBar.tsx";
import type { PanelTool } from "./tool.ts";
import { Toolbox } from "./toolbox.ts";

const usual = ["Bearbeiten", "Text", "Entrauschen", "Stabilisieren"];
const long = [...usual, "Gesicht verwischen"];

// Viewport and root font size outlive a test, since replacing the body's children touches neither.
// Left at 130%, the text size would shift the pixel measures of the tests that follow.
afterEach(async () => {
	document.documentElement.style.fontSize = "";
	await page.viewport(390, 844);
});

it.each([
	["100%", 360, 640, long],
	["130%", 360, 640, long],
	["130%", 844, 390, usual],
])(
	"captions are whole, one beside the other: text size %s, %i × %i",
	async (size, width, height, captions) => {
		await page.viewport(width, height);
		document.documentElement.style.fontSize = size;
		const place = document.createElement("div");
		// On a screen wider than high the bar stands in a narrow column: 28vw of 844 is about 236
		// px. Upright it has the full 360 px.
		place.style.width = width > height ? "28vw" : "100%";
		document.body.replaceChildren(place);
		const toolbox = new Toolbox<null>(null, () => {
			throw new Error("No tool is opened here");
		});
		const root = createRoot(place);
		flushSync(() =>
			root.render(
				<ToolBar toolbox={toolbox}>
					{captions.map((caption) => (
						<ToolIconButton
							key={caption}
							icon="edit"
							label={caption}
							onClick={() => {}}
						/>
					))}
				</ToolBar>,
			),
		);
		// Caption widths depend on the font, so measuring waits until loading fonts are ready.
		await document.fonts.ready;
		const buttons = [...place.querySelectorAll("[role=toolbar] button")];
		const shown = buttons.map((button) => {
			const text = button.querySelector("span") as HTMLElement;
			// Text that overflows its box has a scrollWidth above its clientWidth. Putting "cut"
			// in the caption's place lets a failed comparison show which one didn't fit.
			return text.scrollWidth > text.clientWidth ? "cut" : text.textContent;
		});
		expect(shown).toEqual(captions);
		const boxes = buttons.map((button) => button.getBoundingClientRect());
		// As slice(1) shifts the list, index is that of the button before: at 0, box is boxes[1]
		// and is compared with boxes[0]. Buttons with different tops stand in different rows and
		// are skipped. One pixel of overlap is tolerated.
		for (const [index, box] of boxes.slice(1).entries())
			if (boxes[index]?.top === box.top)
				expect(box.left).toBeGreaterThanOrEqual((boxes[index]?.right ?? 0) - 1);
		// A range around the span's contents measures the words themselves, not the box around
		// them. Boxes that merely touch would pass the check above, though their captions could
		// read as one.
		const words = buttons.map((button) => {
			const text = document.createRange();
			text.selectNodeContents(button.querySelector("span") as HTMLElement);
			return text.getBoundingClientRect();
		});
		for (const [index, box] of words.slice(1).entries())
			if (words[index]?.top === box.top)
				expect(box.left - (words[index]?.right ?? 0)).toBeGreaterThan(2);
		root.unmount();
	},
);

const tool: PanelTool<null> = {
	name: "filters",
	icon: "filters",
	Panel: () => <p style={{ margin: 0, height: 100 }}>Controls</p>,
};

/** An open tool at the lower edge of a phone, or in the column of a wide screen. */
async function openTool(width: number, height: number) {
	await page.viewport(width, height);
	const place = document.createElement("div");
	place.style.cssText =
		width > height
			? `width: 240px; height: ${height}px`
			: "position: fixed; inset: auto 0 0; height: 76px";
	document.body.replaceChildren(place);
	const isChanged = new ValueNotifier(false);
	const toolbox = new Toolbox<null>(null, () => ({
		isChanged,
		keep: async () => {},
		drop: async () => {},
	}));
	// Opened before the first render, so the panel is there as soon as flushSync returns.
	toolbox.toggle(tool);
	const root = createRoot(place);
	flushSync(() =>
		root.render(
			<ToolBar toolbox={toolbox}>
				<ToolIconButton icon="edit" onClick={() => {}} />
			</ToolBar>,
		),
	);
	const panel = place.querySelector("section") as HTMLElement;
	// getBoundingClientRect includes running transforms, so a panel still on its way in would give
	// positions that change between two measurements.
	await Promise.all(panel.getAnimations().map(({ finished }) => finished));
	return { toolbox, panel, root };
}

it("on a wide screen an open tool takes the column, with its ends below", async () => {
	const { panel, root } = await openTool(1100, 760);
	// Takes the last button of the panel for ✓. Its lower edge has to be within the last 60 of the
	// 760 px.
	const keep = [...panel.querySelectorAll("button")].at(-1) as HTMLElement;
	expect(panel.getBoundingClientRect().height).toBe(760);
	expect(keep.getBoundingClientRect().bottom).toBeGreaterThan(700);
	expect(panel.querySelector("p")?.getBoundingClientRect().top).toBeLessThan(
		40,
	);
	root.unmount();
});

it.each([
	[390, 844],
	[844, 390],
])(
	"a refusal is read until the tool works again, and moves no control: %i × %i",
	async (width, height) => {
		const { toolbox, panel, root } = await openTool(width, height);
		const controls = page.getByText("Controls").element();
		const top = () => controls.getBoundingClientRect().top;
		// Measured before the refusal is there; both later states must give exactly this top.
		const before = top();
		const reason = "No sky found. Try a photo taken by day that shows more.";
		const refusal = page.getByText(reason);

		flushSync(() => toolbox.refuse(reason));
		await expect.element(refusal).toBeVisible();
		expect(said.value?.text).toBe(reason);
		expect(top()).toBe(before);
		// Taken while the refusal shows, so the comparison below proves that the panel doesn't
		// shrink when the text goes.
		const { height: room } = panel.getBoundingClientRect();

		// Toolbox listens to isWorking and clears its refusal when that turns true; nothing else
		// here takes the text away.
		flushSync(() => {
			toolbox.isWorking.value = true;
		});
		await expect.element(refusal).not.toBeVisible();
		expect(top()).toBe(before);
		expect(panel.getBoundingClientRect().height).toBe(room);
		root.unmount();
	},
);

it("who looks through the row hears once that all tools can be seen", async () => {
	await page.viewport(390, 844);
	const toolbox = new Toolbox<null>(null, () => {
		throw new Error("No tool is opened here");
	});
	/** Whether a finger that moves so far to the side brings the tip. */
	const isTold = (pixels: number) => {
		const place = document.createElement("div");
		document.body.replaceChildren(place);
		const root = createRoot(place);
		flushSync(() =>
			root.render(
				<ToolBar toolbox={toolbox}>
					<ToolIconButton icon="edit" onClick={() => {}} />
				</ToolBar>,
			),
		);
		const target = place.querySelector("[role=toolbar]") as Element;
		const touch = (type: string, clientX: number) =>
			target.dispatchEvent(
				new TouchEvent(type, {
					bubbles: true,
					touches: [new Touch({ identifier: 0, target, clientX })],
				}),
			);
		flushSync(() => {
			touch("touchstart", 200);
			// Moves to the left: 60 pixels lead from 200 to 140.
			touch("touchmove", 200 - pixels);
		});
		// Undefined only where no status element exists; an empty one would count as a tip, too.
		const tip = place.querySelector("[role=status]")?.textContent;
		root.unmount();
		return tip !== undefined;
	};
	// The order matters: the short move runs first and must not use up the tip, or the long one
	// would find it already known. That knowledge is a stored preference, so it outlives each
	// root, and the test needs it unset at the start.
	expect([isTold(10), isTold(60)]).toEqual([false, true]);
	// The preference is written by a call that nobody awaits, so this asks again until a new bar
	// stays silent.
	await expect.poll(() => isTold(60)).toBe(false);
});
