/** Between two pictures, while the page keeps up with the finger, and while it doesn't. */
const shortestMs = 30;
const longestMs = 100;

/** Movements come with the frames, each 17 ms: one is late, or the finger has rested meanwhile. */
const lateMs = 28;
const restMs = 200;

/** After so long without news, what is still missing is made up for. */
const settleMs = 50;

/**
 * Lets a picture and lighter things follow a finger. No frame does both, and pictures come less
 * often when frames come late: what the finger holds has to stay under it, also on a slow phone.
 */
export function followInTurns({
	picture,
	lighter,
}: {
	picture: () => void;
	lighter: () => void;
}) {
	let pauseMs = shortestMs;
	let movedAt = 0;
	let newsAt = 0;
	let pictureAt = 0;
	let timer: ReturnType<typeof setTimeout> | undefined;
	/** What has not followed the last news yet. */
	const missing = new Set<() => void>();

	const follow = (what: () => void) => {
		missing.delete(what);
		what();
	};
	const settle = () => {
		timer = undefined;
		if (performance.now() - newsAt < settleMs) awaitRest();
		else for (const what of missing) follow(what);
	};
	const awaitRest = () => {
		timer ??= setTimeout(settle, settleMs);
	};
	return {
		/** Tells of each movement, whether or not it leads to anything. */
		moved() {
			const now = performance.now();
			const wait = now - movedAt;
			movedAt = now;
			if (wait > restMs) return;
			pauseMs =
				wait > lateMs
					? Math.min(longestMs, pauseMs + 30)
					: Math.max(shortestMs, pauseMs - 1);
		},
		/** There is something new to follow. */
		news() {
			newsAt = performance.now();
			missing.add(picture).add(lighter);
			if (newsAt - pictureAt < pauseMs) follow(lighter);
			else {
				pictureAt = newsAt;
				follow(picture);
			}
			awaitRest();
		},
		/** What is still missing is dropped. */
		stop() {
			clearTimeout(timer);
			timer = undefined;
			missing.clear();
		},
	};
}
