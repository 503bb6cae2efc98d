import type { PhotoEdit } from "../../../../engine/photo/photoEdit.ts";
import type { PhotoSession } from "../session/photoSession.ts";

const results = new WeakMap<PhotoSession, Map<string, unknown>>();

/**
 * What was made of the open photo as it stands, for a tool and whatever part it is about. Who
 * opens the tool once more, or takes its step back, need not pay for it again.
 */
export function madeResults<Made = PhotoEdit>(
	session: PhotoSession,
	...about: string[]
) {
	const all = (results.get(session) ?? new Map()) as Map<string, Made>;
	results.set(session, all);
	const keyOf = (id: string) => [session.step.made, ...about, id].join();
	return {
		get: (id: string) => all.get(keyOf(id)),
		set: (id: string, made: Made) => void all.set(keyOf(id), made),
	};
}
