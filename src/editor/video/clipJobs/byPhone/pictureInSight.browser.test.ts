/*
 * Checks that following the playhead reads one picture at a time and goes on from wherever the
 * playhead then stands.
 */
import { expect, test, vi } from "vitest";
import { ValueNotifier } from "../../../../platform/notifier.ts";
import type { EditorSession } from "../../session/editorSession.ts";
import { item } from "../../timeline/timelineFixtures.ts";
import { followPictureInSight } from "./pictureInSight.ts";

test("shows where the playhead has come to meanwhile, until it ends", async () => {
	const playhead = new ValueNotifier(0);
	const read: { sourceSec: number; answer: (picture: string) => void }[] = [];
	const engine = {
		pictureAt: (_path: string, sourceSec: number) =>
			new Promise((answer) => read.push({ sourceSec, answer })),
	};
	const session = {
		engine,
		projectFolder: "projects/1/",
		playback: { playhead },
	} as unknown as EditorSession;
	const shown: unknown[] = [];
	const end = followPictureInSight(
		session,
		item("a", 2, 4),
		(picture, isWanted) => shown.push([picture, isWanted()]),
	);
	// The picture for 0 is still awaited, so 3 and 4 pass unread. 9 is 7 seconds into a clip of 4,
	// which is clamped to 4.
	for (const sec of [3, 4, 9]) playhead.value = sec;
	read[0]?.answer("first");
	await vi.waitFor(() => expect(read.length).toBe(2));
	end();
	// Nobody listens any more, so this starts no third read; the pending picture is still handed
	// over, but as unwanted.
	playhead.value = 5;
	read[1]?.answer("last");
	await vi.waitFor(() =>
		expect(shown).toEqual([
			["first", true],
			["last", false],
		]),
	);
	expect(read.map(({ sourceSec }) => sourceSec)).toEqual([0, 4]);
});
