import { processUi } from "../ui/process/processUi.ts";

/** The picture may take so long to follow before anybody wonders. */
const patienceMs = 600;

/**
 * `processUi` for an edit that is seen beside the picture at once. Until the picture has
 * followed, the screen neither darkens nor holds up the next tap.
 */
export const editUi = <T>(edit: () => Promise<T>): Promise<T | undefined> =>
	processUi(edit, { delay: patienceMs });
