/*
 * Shows panels of growing height in one EditorFrame and measures what stays visible above them.
 * All rows share a root, so each also tests the change from the row before. At the end the panel
 * goes, and the timeline must be back where it was, with nothing left inert.
 */
import "../../ui/theme/theme.ts";
import { useRef } from "react";
import { createRoot } from "react-dom/client";
import { expect, it } from "vitest";
import { page } from "vitest/browser";
import { EditorFrame } from "../EditorFrame.tsx";
import { useUncoveredPicture } from "./useUncoveredPicture.ts";

interface PanelProps {
	height: number;
	hidesTimeline?: boolean;
}

/**
 * Sits at the lower edge of its positioned parent, so its top is expected at 844 minus its height:
 * 504 for a height of 340.
 */
function Panel({ height, hidesTimeline }: PanelProps) {
	const panel = useRef<HTMLElement>(null);
	useUncoveredPicture(panel, hidesTimeline);
	const style = { position: "absolute", inset: "auto 0 0", height } as const;
	return <section ref={panel} style={style} />;
}

it("a panel leaves the timeline whole while the film stays large, or hides it, and never lies over the picture", async () => {
	await page.viewport(390, 844);
	const place = document.createElement("div");
	place.style.height = "844px";
	document.body.replaceChildren(place);
	const root = createRoot(place);
	const show = (panel?: PanelProps, filmHeight = 844) =>
		root.render(
			<EditorFrame
				header="Header"
				picture={
					<div style={{ overflow: "hidden" }}>
						<div data-canvas style={{ width: 390, height: filmHeight }} />
					</div>
				}
				controls={<button type="button">Play</button>}
				timeline={<div style={{ height: 160 }} />}
				tools={
					<div style={{ position: "relative", height: "100%" }}>
						{panel && <Panel {...panel} />}
					</div>
				}
			/>,
		);
	const box = (part: string) =>
		(place.querySelector(part) as Element).getBoundingClientRect();
	// Tells how much of the timeline can be seen. An opacity of 0 counts as gone, as does a panel
	// that begins at or above the timeline's top. No row expects "cut", so a timeline covered in
	// part fails the test.
	const timeline = () => {
		const element = place.querySelector("[data-timeline]") as Element;
		const { top, bottom } = element.getBoundingClientRect();
		const end = place.querySelector("section")?.getBoundingClientRect().top;
		const isHidden = !element.checkVisibility({ opacityProperty: true });
		if (isHidden || (end && end <= top)) return "gone";
		return end && end < bottom ? "cut" : "whole";
	};
	show();
	await expect.poll(() => place.querySelector("main")).not.toBeNull();
	const untouched = box("[data-timeline]").top;
	// A film of 390 × 220 is limited by the width, so in a picture 390 px wide its area can lose
	// height for long before the film shrinks. It may go down to 0.55 × 220 = 121 px before the
	// timeline must go. A film 844 high shrinks with its area at once, which is why a panel of 340
	// hides the timeline there but not here.
	const wide = 220;
	for (const [panel, timelineIs, controlsAre, filmHeight] of [
		[{ height: 60 }, "whole", "seen"],
		[{ height: 150 }, "whole", "seen"],
		[{ height: 150, hidesTimeline: true }, "gone", "seen"],
		[{ height: 260 }, "whole", "seen"],
		[{ height: 340, hidesTimeline: true }, "gone", "gone"],
		[{ height: 340 }, "gone", "seen"],
		[{ height: 340 }, "whole", "seen", wide],
		[{ height: 490 }, "gone", "gone"],
		[{ height: 490 }, "whole", "seen", wide],
		[{ height: 600 }, "gone", "seen", wide],
	] as const) {
		show(panel, filmHeight);
		// The picture has to end above both the panel and the controls. Whatever isn't inert must
		// end above the panel as well, or the keyboard could reach a button that lies beneath it.
		const parts = () => {
			const picture = box("[data-picture] > div").bottom;
			const controls = box("[data-controls]");
			const end = 844 - panel.height;
			return {
				timeline: timeline(),
				controls:
					controls.bottom <= end
						? "seen"
						: controls.top >= end
							? "gone"
							: "cut",
				picture: picture <= Math.min(end, controls.top),
				reachable: [
					...place.querySelectorAll("[data-controls], [data-timeline]"),
				]
					.filter((part) => !part.matches("[inert]"))
					.every((part) => part.getBoundingClientRect().bottom <= end),
			};
		};
		// The hook places the parts again from a ResizeObserver, after layout, so a row may need
		// some frames to settle. The message names the row that didn't.
		await expect
			.poll(parts, {
				message: JSON.stringify([panel, filmHeight]),
			})
			.toEqual({
				timeline: timelineIs,
				controls: controlsAre,
				picture: true,
				reachable: true,
			});
	}
	// Without a panel the hook's cleanup runs, which has to undo every shift and inert attribute.
	show();
	await expect.poll(() => box("[data-timeline]").top).toBe(untouched);
	expect(timeline()).toBe("whole");
	expect(place.querySelector("[inert]")).toBeNull();
	root.unmount();
});
