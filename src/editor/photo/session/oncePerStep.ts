import type { OnLoading } from "../../../../engine/models/models.ts";
import type { PhotoSession } from "./photoSession.ts";

/**
 * Has something found out about an open photo once for each of its steps: several tools ask for
 * the same, one after the other or at once.
 */
export function oncePerStep<Found>(
	find: (session: PhotoSession, onLoading: OnLoading) => Promise<Found>,
) {
	const searches = new WeakMap<
		PhotoSession,
		{ made: number; found: Promise<Found> }
	>();
	return (session: PhotoSession, onLoading: OnLoading = () => {}) => {
		const { made } = session.step;
		const known = searches.get(session);
		if (known?.made === made) return known.found;
		const found = find(session, onLoading);
		const search = { made, found };
		searches.set(session, search);
		// The next one tries again.
		found.catch(() => {
			if (searches.get(session) === search) searches.delete(session);
		});
		return found;
	};
}
