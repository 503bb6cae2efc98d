let isHeld = false;
let touchedAt = Number.NEGATIVE_INFINITY;

for (const name of ["pointerdown", "pointerup", "pointercancel"])
	globalThis.window?.addEventListener(
		name,
		() => {
			isHeld = name === "pointerdown";
			touchedAt = performance.now();
		},
		{ capture: true, passive: true },
	);

/**
 * Whether a finger is on the page, or was within this time: something may still move, which
 * work that nobody waits for would hold up.
 */
export function isPageTouched(withinMs: number): boolean {
	return isHeld || performance.now() - touchedAt < withinMs;
}
