import { useSyncExternalStore } from "react";

// Wider than high, or nearly: panels then stand beside the picture. Style
// sheets ask the same with `@media (min-aspect-ratio: 9/10)`.
const landscape = "(min-aspect-ratio: 9/10)";

/** Whether screens lay themselves out for landscape. */
export function useIsLandscape(): boolean {
	return useSyncExternalStore(
		(changed) => {
			const query = matchMedia(landscape);
			query.addEventListener("change", changed);
			return () => query.removeEventListener("change", changed);
		},
		() => matchMedia(landscape).matches,
	);
}
