/*
 * Works out the next list of tracks without altering the one given; a patch whose trackId matches
 * nothing leaves each track as it was.
 */
import type { StackMutation, StackTrack } from "../protocol/stack.ts";

/** The layer stack after a change to it. */
export function changeStack(
	tracks: readonly StackTrack[],
	change: StackMutation,
): readonly StackTrack[] {
	switch (change.op) {
		case "set_all":
			return change.tracks;
		case "clear_tracks":
			return [];
		case "update_track":
			return tracks.map((track) =>
				track.trackId === change.trackId
					? ({ ...track, ...change.patch } as StackTrack)
					: track,
			);
	}
}
