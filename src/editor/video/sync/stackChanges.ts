import type {
	StackMutation,
	StackTrack,
} from "../../../../engine/protocol/stack.ts";

/** What turns one stack into another; a moved item costs no more than its own fields. */
export function stackChanges(
	before: readonly StackTrack[],
	after: readonly StackTrack[],
): StackMutation[] {
	const changes: StackMutation[] = [];
	for (const [index, track] of after.entries()) {
		const old = before[index];
		if (old?.trackId !== track.trackId || old.type !== track.type)
			return [{ op: "set_all", tracks: after }];
		const patch = changedFields(old, track);
		if (patch)
			changes.push({ op: "update_track", trackId: track.trackId, patch });
	}
	return before.length === after.length
		? changes
		: [{ op: "set_all", tracks: after }];
}

function changedFields(
	before: object,
	after: object,
): Record<string, unknown> | undefined {
	const old = before as Record<string, unknown>;
	const now = after as Record<string, unknown>;
	const changed = [...new Set([...Object.keys(old), ...Object.keys(now)])]
		.filter((field) => old[field] !== now[field])
		.map((field) => [field, now[field]]);
	return changed.length ? Object.fromEntries(changed) : undefined;
}
