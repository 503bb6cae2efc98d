/*
 * Checks that the panel keeps its height while its row switches between hints, refusals and the
 * slider for the brush, at three pairs of text size and screen. The cases share one mask and one
 * toolbox, so each opens the tool itself and closes it at the end. The last step resets the mask,
 * which leaves it empty for the next case.
 */
import "../../ui/theme/theme.ts";
import { flushSync } from "react-dom";
import { createRoot } from "react-dom/client";
import { afterEach, expect, it } from "vitest";
import { page } from "vitest/browser";
import { ValueNotifier } from "../../platform/notifier.ts";
import { OpenTool } from "../tools/OpenTool.tsx";
import type { PanelTool } from "../tools/tool.ts";
import { Toolbox } from "../tools/toolbox.ts";
import { MaskTools } from "./MaskTools.tsx";
import { Mask } from "./mask.ts";

/**
 * That there is a look at all gives the panel its Touch button. `MaskTools` swallows a failure
 * while getting ready, so this error doesn't disturb the test.
 */
const mask = new Mask({ width: 4, height: 3 }, async () => {
	throw new Error("Nobody looks");
});
const toolbox = new Toolbox<null>(null, () => ({
	isChanged: new ValueNotifier(false),
	keep: async () => {},
	drop: async () => {},
}));
const tool: PanelTool<null> = {
	name: "eraser",
	icon: "inpaint",
	Panel: () => (
		<MaskTools
			mask={mask}
			toolbox={toolbox}
			hints={{ brush: "Paint over what should go." }}
		/>
	),
};

afterEach(async () => {
	document.documentElement.style.fontSize = "";
	await page.viewport(390, 844);
});

it.each([
	["100%", 390, 844],
	["200%", 390, 844],
	["100%", 320, 568],
])(
	"the panel is as high whatever a finger does and the tool says: text size %s, %i × %i",
	async (size, width, height) => {
		await page.viewport(width, height);
		document.documentElement.style.fontSize = size;
		document.body.innerHTML = `<div style="position:relative;height:${height}px"></div>`;
		toolbox.toggle(tool);
		const root = createRoot(document.body.firstElementChild as Element);
		flushSync(() =>
			root.render(<OpenTool toolbox={toolbox} tool={tool} help={null} />),
		);
		await document.fonts.ready;
		const panel = document.querySelector("section") as HTMLElement;
		// The slider has no text and goes by a name instead. Parts are joined, so two of them
		// visible at once match no expected value.
		const seen = () =>
			[...panel.querySelectorAll("p, [role=slider], input")]
				.filter((part) => part.checkVisibility())
				.map((part) => part.textContent || "slider")
				.join();
		const { offsetHeight } = panel;
		const row = panel.querySelector("[data-words]") as HTMLElement;
		const tap = (name: string) => {
			const button = page.getByRole("button", { name, exact: true }).element();
			// `click()` sends no pointer events, so the press is sent by hand.
			button.dispatchEvent(new PointerEvent("pointerdown", { bubbles: true }));
			(button as HTMLElement).click();
		};
		const refusal =
			"This background is hard to fill. If it doesn't look right, undo it and select less.";
		// The order matters: each step starts in the mode that the last one left. "All" clears the
		// refusal, because a finished change does, and fills the mask, without which "Subtract"
		// would be disabled. "Reset" then empties it, which moves the mode from "unbrush" back to
		// "brush".
		for (const [act, shown] of [
			[() => {}, "Paint over what should go."],
			[() => tap("Brush"), "slider"],
			[() => tap("Touch"), "Tap something in front of the background"],
			[() => toolbox.refuse(refusal), refusal],
			[() => tap("Lasso"), "Draw a line around it"],
			[() => tap("Brush"), "slider"],
			[() => toolbox.refuse(refusal), refusal],
			[() => tap("All"), "slider"],
			[() => tap("Subtract"), "slider"],
			[() => tap("Reset"), "slider"],
		] as const) {
			act();
			// React may render after the act has returned, so this waits for the words before
			// anything is measured.
			await expect.poll(seen).toBe(shown);
			expect(panel.offsetHeight, shown).toBe(offsetHeight);
			// An equal height alone would also pass if long words were cut off; this makes sure
			// that they fit.
			expect(row.scrollHeight, shown).toBeLessThanOrEqual(row.clientHeight);
		}
		// Of nothing, nothing can be taken away.
		const brush = page.getByRole("button", { name: "Brush", pressed: true });
		await expect.element(brush).toBeInTheDocument();
		root.unmount();
		toolbox.drop();
	},
);
