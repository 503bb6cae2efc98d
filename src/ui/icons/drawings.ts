import { ValueNotifier } from "../../platform/notifier.ts";
import type { allIcons } from "./allIcons.ts";
import { startIcons } from "./startIcons.ts";

export type IconName = keyof typeof allIcons;

/** SVG shapes by icon: first the few of the start, later the whole set. */
export const drawings = new ValueNotifier<Partial<Record<IconName, string>>>(
	startIcons,
);

let loading: Promise<void> | undefined;

/** Fetches the whole set, ahead of a screen that shows many icons. */
export function loadAllIcons(): Promise<void> {
	loading ??= import("./allIcons.ts").then(
		({ allIcons }) => {
			drawings.value = allIcons;
		},
		(error) => {
			loading = undefined;
			throw error;
		},
	);
	return loading;
}
