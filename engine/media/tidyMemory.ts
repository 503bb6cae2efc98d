/** What may pile up in a thread; tidying up takes about a millisecond. */
const mostDropped = 2 * 2 ** 20;
/** Browsers tidy up when a thread has asked for this much since the last time. */
const noticedBytes = 64 * 2 ** 20;

let dropped = 0;

/**
 * Browsers don't count encoded pictures when they decide whether to tidy up, and are slow
 * to notice many small buffers: a long film would leave hundreds of megabytes lying about.
 * Tell here how many bytes are no longer needed, and from time to time this thread's
 * memory is tidied up.
 */
export function tidyAfter(bytes: number): void {
	dropped += bytes;
	if (dropped < mostDropped) return;
	dropped = 0;
	noticedBuffer();
}

/**
 * A buffer so large that the thread that gets it is tidied up. Nothing is ever written to
 * it, so it takes no memory.
 */
export function noticedBuffer(): ArrayBuffer {
	try {
		return new ArrayBuffer(noticedBytes);
	} catch {
		// There is so little room that the browser has just tidied up.
		return new ArrayBuffer(0);
	}
}
