import type { JobRoute } from "../../protocol/jobs.ts";

const shown = new Map<JobRoute, number>();

/** A button says what its work costs, until what this returns is called. */
export function noteShownPrice(route: JobRoute, price: number): () => void {
	shown.set(route, price);
	return () => shown.delete(route);
}

/** Whether the user has that price before their eyes: nobody is asked what they have just tapped. */
export const isShownPrice = (route: JobRoute, price: number) =>
	(shown.get(route) ?? 0) >= price;
