import { useSyncExternalStore } from "react";

const wish = matchMedia("(prefers-reduced-motion: reduce)");

function listen(changed: () => void): () => void {
	wish.addEventListener("change", changed);
	return () => wish.removeEventListener("change", changed);
}

/** Whether the user has asked their phone for as little movement as possible. */
export function useReducedMotion(): boolean {
	return useSyncExternalStore(listen, () => wish.matches);
}
