/*
 * Drives the real button with made-up pointer events, first through a drag and then through a tap.
 */
import { createRoot } from "react-dom/client";
import { expect, test, vi } from "vitest";
import { page } from "vitest/browser";
import { isConsoleOn } from "./consoleSwitch.ts";
import { DebugButton } from "./DebugButton.tsx";

test("a finger drags the button, and its next tap opens the console", async () => {
	const onOpen = vi.fn();
	isConsoleOn.value = true;
	createRoot(document.body.appendChild(document.createElement("div"))).render(
		<DebugButton onOpen={onOpen} />,
	);
	const button = page.getByRole("button", { name: "Debug" });
	await expect.element(button).toBeVisible();
	const element = button.element() as HTMLElement;
	// The browser knows no active pointer for made-up events, and the real method would throw.
	element.setPointerCapture = () => {};
	const touch = (type: string, x: number, y: number) =>
		element.dispatchEvent(
			new PointerEvent(type, { bubbles: true, clientX: x, clientY: y }),
		);
	touch("pointerdown", 40, 120);
	touch("pointermove", 90, 190);
	// The button starts at x = 20 and is gripped at 40, so 20 px in: 90 - 20 = 70.
	await expect.poll(() => element.style.left).toBe("70px");
	// No click follows where a finger has moved.
	touch("pointerup", 90, 190);

	touch("pointerdown", 90, 190);
	touch("pointerup", 90, 190);
	element.click();
	// Polled, because a single tap is reported only after the double-tap time.
	await expect.poll(() => onOpen.mock.calls).toEqual([[false]]);
	expect(element.style.left).toBe("70px");
});
