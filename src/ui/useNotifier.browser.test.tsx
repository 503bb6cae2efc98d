import { useLayoutEffect } from "react";
import { createRoot } from "react-dom/client";
import { expect, test } from "vitest";
import { Notifier } from "../platform/notifier.ts";
import { useNotifier } from "./useNotifier.ts";

class Counter extends Notifier {
	count = 0;
	add(): void {
		this.count++;
		this.notify();
	}
}

function Count({ counter }: { counter: Counter }) {
	useNotifier(counter);
	// Changes it after the first drawing and before anyone can have listened.
	useLayoutEffect(() => counter.add(), [counter]);
	return <output>{counter.count}</output>;
}

test("a change between the first drawing and the first listening is shown too", async () => {
	const counter = new Counter();
	const place = document.body.appendChild(document.createElement("div"));
	const root = createRoot(place);
	root.render(<Count counter={counter} />);
	await expect.poll(() => place.textContent).toBe("1");
	counter.add();
	await expect.poll(() => place.textContent).toBe("2");
	root.unmount();
	place.remove();
});
