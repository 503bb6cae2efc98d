import { Notifier } from "../../platform/notifier.ts";
import type { IconName } from "./iconName.ts";

const drawings = new Map<string, string>();

/** Notifies when further drawings have arrived. */
export const drawingsArrived = new Notifier();

/** Takes SVG texts by their file paths. */
export function addDrawings(byPath: Record<string, string>): void {
	for (const [path, svg] of Object.entries(byPath))
		drawings.set(path.slice(path.lastIndexOf("/") + 1, -".svg".length), svg);
	drawingsArrived.notify();
}

let rest: Promise<unknown> | undefined;

/** The icon's SVG text; until the whole set is there, it may be missing. */
export function drawingOf(name: IconName): string | undefined {
	const drawing = drawings.get(name);
	if (drawing === undefined) loadAllIcons().catch(() => {});
	return drawing;
}

/** Fetches the whole set ahead of a screen that shows many icons. */
export function loadAllIcons(): Promise<unknown> {
	rest ??= import("./allIcons.ts").catch((error) => {
		rest = undefined;
		throw error;
	});
	return rest;
}
