import "../theme/theme.ts";
import type { ReactNode } from "react";
import { flushSync } from "react-dom";
import { createRoot, type Root } from "react-dom/client";
import { afterEach, beforeEach, expect, it, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import { ValueNotifier } from "../../platform/notifier.ts";
import { SlideIn } from "../motion/SlideIn.tsx";
import { currentToast } from "../overlay/toasts.ts";
import { AutoFitText } from "./AutoFitText.tsx";
import { ChoiceRow } from "./ChoiceRow.tsx";
import { RangeSlider } from "./RangeSlider.tsx";
import { Slider } from "./Slider.tsx";
import { Tabs } from "./Tabs.tsx";
import { TextField } from "./TextField.tsx";

let root: Root;
let place: HTMLElement;

beforeEach(() => {
	place = document.createElement("div");
	place.style.width = "200px";
	document.body.replaceChildren(place);
	root = createRoot(place);
});

afterEach(() => {
	root.unmount();
	document.dir = "ltr";
});

const render = (view: ReactNode) => flushSync(() => root.render(view));

it.each([
	["ltr", "{ArrowRight}", 51],
	["rtl", "{ArrowLeft}", 51],
])(
	"slider in %s: %s tells each step, and the value that stays",
	async (dir, key, value) => {
		document.dir = dir;
		const onInput = vi.fn();
		const onChange = vi.fn();
		render(
			<Slider
				label="Volume"
				value={50}
				onInput={onInput}
				onChange={onChange}
			/>,
		);
		page.getByRole("slider").element().focus();
		await userEvent.keyboard(key);
		expect(onInput).toHaveBeenCalledExactlyOnceWith(value);
		expect(onChange).toHaveBeenCalledExactlyOnceWith(value);
		await expect
			.element(page.getByRole("slider", { name: "Volume" }))
			.toHaveAttribute("aria-valuetext", "51");
	},
);

it("slider follows a holder, and a new holder", () => {
	const position = new ValueNotifier(1);
	render(<Slider label="Position" value={position} max={10} />);
	const input = place.querySelector("input") as HTMLInputElement;
	position.value = 4;
	expect(input.value).toBe("4");
	const other = new ValueNotifier(7);
	render(<Slider label="Position" value={other} max={10} />);
	position.value = 5;
	expect(input.value).toBe("7");
	render(<Slider label="Position" value={other} max={20} />);
	other.value = 15;
	expect(input.value).toBe("15");
});

it("slider stays under the finger, whatever its holder says", () => {
	const position = new ValueNotifier(10);
	const onInput = vi.fn();
	const aroundIt = vi.fn();
	render(
		<div onInput={aroundIt} onPointerMove={aroundIt}>
			<Slider label="Position" value={position} onInput={onInput} />
		</div>,
	);
	const input = place.querySelector("input") as HTMLInputElement;
	const tell = (type: string) =>
		input.dispatchEvent(new PointerEvent(type, { bubbles: true }));
	tell("pointerdown");
	tell("pointermove");
	input.value = "40";
	input.dispatchEvent(new InputEvent("input", { bubbles: true }));
	position.value = 11;
	expect(input.value).toBe("40");
	expect(onInput).toHaveBeenCalledExactlyOnceWith(40);
	expect(aroundIt).not.toHaveBeenCalled();
	tell("pointerup");
	position.value = 12;
	expect(input.value).toBe("12");
});

it("tabs move with the arrow keys, and round the ends", async () => {
	const onSelect = vi.fn();
	const tabs = [
		{ id: "clips", label: "Clips" },
		{ id: "audio", label: "Audio" },
	];
	render(
		<Tabs label="Parts" tabs={tabs} selected="audio" onSelect={onSelect} />,
	);
	page.getByRole("tab", { name: "Audio" }).element().focus();
	await userEvent.keyboard("{ArrowRight}");
	expect(onSelect).toHaveBeenLastCalledWith("clips");
	expect(document.activeElement?.textContent).toBe("Clips");
});

it("keys move an end of a range by steps that can be seen, and only they change it", async () => {
	const onInput = vi.fn();
	const onChange = vi.fn();
	render(
		<RangeSlider
			labels={["From", "To"]}
			value={[0, 0.5]}
			format={String}
			onInput={onInput}
			onChange={onChange}
		/>,
	);
	page.getByRole("slider", { name: "From" }).element().focus();
	await userEvent.keyboard("{Tab}");
	expect(onChange).not.toHaveBeenCalled();
	await userEvent.keyboard("{ArrowLeft}");
	expect(onInput).toHaveBeenLastCalledWith([0, 0.49]);
	expect(onChange).toHaveBeenCalledOnce();
});

it("a part's ends are taken by their middle, and the nearer one from beside them", async () => {
	const onChange = vi.fn();
	render(
		<RangeSlider
			labels={["From", "To"]}
			value={[0.25, 0.75]}
			format={String}
			onInput={() => {}}
			onChange={onChange}
		/>,
	);
	const slider = place.firstElementChild as HTMLElement;
	const { left, top, width, height } = slider.getBoundingClientRect();
	const thumb = 32;
	const takenAt = (share: number) =>
		document
			.elementFromPoint(
				left + thumb / 2 + share * (width - thumb),
				top + height / 2,
			)
			?.getAttribute("aria-label");
	expect([takenAt(0.25), takenAt(0.5), takenAt(0.75)]).toEqual([
		"From",
		null,
		"To",
	]);
	for (const [share, part] of [
		[0.4, [0.4, 0.75]],
		[0.95, [0.25, 0.95]],
	] as const) {
		const x = thumb / 2 + share * (width - thumb);
		await userEvent.click(slider, { position: { x, y: height / 2 } });
		const [from, to] = onChange.mock.lastCall?.[0] ?? [];
		expect([from, to].map((end) => Math.round(end * 20) / 20)).toEqual(part);
	}
});

it.each([
	["Short", 18],
	["Long enough to need a smaller size", undefined],
])("text “%s” fits", (text, size) => {
	place.style.font = "18px sans-serif";
	render(<AutoFitText mode="fit">{text}</AutoFitText>);
	const element = place.firstElementChild as HTMLElement;
	const shown = Number.parseFloat(getComputedStyle(element).fontSize);
	expect(element.scrollWidth).toBeLessThanOrEqual(element.clientWidth);
	if (size) expect(shown).toBe(size);
	else expect(shown).toBeGreaterThan(8);
});

it("a sliding text changes to another one", () => {
	const long = "A text that is much too long for its place, by far";
	render(<AutoFitText mode="slide">{long}</AutoFitText>);
	expect(place.textContent).toBe(long + long);
	render(<AutoFitText mode="slide">Short</AutoFitText>);
	expect(place.textContent).toBe("Short");
});

it("the old panel stays, out of reach, until it has left", async () => {
	render(<SlideIn id="a">First</SlideIn>);
	const first = place.querySelector("div > div > div");
	render(<SlideIn id="b">Second</SlideIn>);
	expect(place.textContent).toBe("FirstSecond");
	expect(first?.isConnected && (first as HTMLElement).inert).toBe(true);
	await vi.waitFor(() => expect(place.textContent).toBe("Second"));
});

it("whoever goes on with a text begins at its end", async () => {
	const onChange = vi.fn();
	render(<TextField autoFocus rows={2} value="Happy" onChange={onChange} />);
	await userEvent.keyboard("!");
	expect(onChange).toHaveBeenCalledExactlyOnceWith("Happy!");
});

it("why a choice can't be made is said until another is made, or the row is gone", async () => {
	const onChange = vi.fn();
	const row = (
		<ChoiceRow
			label="Size"
			value={1}
			onChange={onChange}
			choices={[
				{ value: 1, label: "1" },
				{ value: 2, label: "2" },
				{ value: 4, label: "4", refusal: "Too large" },
			]}
		/>
	);
	const tap = (name: string) =>
		(page.getByRole("radio", { name }).element() as HTMLElement).click();
	render(row);
	for (const goOn of [() => tap("2"), () => render(null)]) {
		tap("4");
		await expect.poll(() => currentToast.value?.text).toBe("Too large");
		goOn();
		await expect.poll(() => currentToast.value).toBeUndefined();
	}
	expect(onChange).toHaveBeenCalledExactlyOnceWith(2);
});
