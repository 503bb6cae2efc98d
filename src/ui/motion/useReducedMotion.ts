import { useMedia } from "../useMedia.ts";

/** Whether the user has asked their phone for as little movement as possible. */
export const useReducedMotion = () =>
	useMedia("(prefers-reduced-motion: reduce)");
