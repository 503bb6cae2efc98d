import { ValueNotifier } from "../platform/notifier.ts";
import { neverCovers, processUi } from "../ui/process/processUi.ts";

/** The picture may take so long to follow before anybody wonders. */
const patienceMs = 600;

/** How many edits the picture still has to follow, of those that take longer than a moment. */
export const followedEdits = new ValueNotifier(0);

/**
 * `processUi` for an edit that is seen beside the picture at once. While the picture follows,
 * a small sign turns on it: the screen neither darkens nor holds up the next tap.
 */
export async function editUi<T>(
	edit: () => Promise<T>,
): Promise<T | undefined> {
	let isLong = false;
	const timer = setTimeout(() => {
		isLong = true;
		followedEdits.value++;
	}, patienceMs);
	try {
		return await processUi(edit, { delay: neverCovers });
	} finally {
		clearTimeout(timer);
		if (isLong) followedEdits.value--;
	}
}
