import "../../ui/theme/theme.ts";
import { useRef } from "react";
import { createRoot } from "react-dom/client";
import { expect, it } from "vitest";
import { page } from "vitest/browser";
import { EditorFrame } from "../EditorFrame.tsx";
import { useUncoveredPicture } from "./useUncoveredPicture.ts";

function Panel({ height }: { height: number }) {
	const panel = useRef<HTMLElement>(null);
	useUncoveredPicture(panel);
	const style = { position: "absolute", inset: "auto 0 0", height } as const;
	return <section ref={panel} style={style} />;
}

it("a panel leaves the timeline whole or hides it, and never lies over the controls or the picture", async () => {
	await page.viewport(390, 844);
	const place = document.createElement("div");
	place.style.height = "844px";
	document.body.replaceChildren(place);
	const root = createRoot(place);
	const show = (height?: number) =>
		root.render(
			<EditorFrame
				header="Header"
				picture={<p style={{ margin: 0 }}>Picture</p>}
				controls={<button type="button">Play</button>}
				timeline={<div style={{ height: 160 }} />}
				tools={
					<div style={{ position: "relative", height: "100%" }}>
						{height && <Panel height={height} />}
					</div>
				}
			/>,
		);
	const box = (part: string) =>
		(place.querySelector(part) as Element).getBoundingClientRect();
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
	for (const [height, seen] of [
		[60, "whole"],
		[100, "whole"],
		[150, "whole"],
		[180, "gone"],
		[230, "gone"],
		[260, "gone"],
		[400, "gone"],
	] as const) {
		show(height);
		const parts = () => {
			const picture = box("[data-picture] > p").bottom;
			const controls = box("[data-controls]");
			const panel = 844 - height;
			return {
				timeline: timeline(),
				// A large panel takes their place.
				controls: controls.bottom <= panel || controls.top >= panel,
				picture: picture <= Math.min(panel, controls.top),
				reachable: [
					...place.querySelectorAll("[data-controls], [data-timeline]"),
				]
					.filter((part) => !part.matches("[inert]"))
					.every((part) => part.getBoundingClientRect().bottom <= panel),
			};
		};
		await expect
			.poll(parts, { message: `${height} px`, timeout: 3000 })
			.toEqual({
				timeline: seen,
				controls: true,
				picture: true,
				reachable: true,
			});
	}
	show();
	await expect.poll(() => box("[data-timeline]").top).toBe(untouched);
	expect(timeline()).toBe("whole");
	expect(place.querySelector("[inert]")).toBeNull();
	root.unmount();
});
