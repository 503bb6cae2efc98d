const chunkHead = 8;
const frameHead = 16;
/** By then, most that moves has come. */
const shownShare = 0.55;

/**
 * One picture of a moving WebP as a file of its own; nothing for still ones, and where pictures
 * only tell what has changed since the one before.
 */
export function stillOfWebp(file: ArrayBuffer): Blob | undefined {
	const view = new DataView(file);
	const frames: number[] = [];
	let size = "";
	for (let at = 12; at + chunkHead <= file.byteLength; ) {
		const name = nameAt(file, at);
		const begin = at + chunkHead;
		if (name === "VP8X") size = sizeAt(file, begin + 4);
		if (name === "ANMF" && sizeAt(file, begin + 6) === size) frames.push(begin);
		at = begin + evenLength(view, at);
	}
	const frame = frames[Math.floor(frames.length * shownShare)];
	if (frame === undefined || frames.length < 2) return undefined;
	const picture = frame + frameHead;
	if (!nameAt(file, picture).startsWith("VP8")) return undefined;
	const length = chunkHead + evenLength(view, picture);
	const head = new DataView(new ArrayBuffer(12));
	for (const [at, letter] of [..."RIFF    WEBP"].entries())
		head.setUint8(at, letter.charCodeAt(0));
	head.setUint32(4, 4 + length, true);
	const parts = [head, file.slice(picture, picture + length)];
	return new Blob(parts, { type: "image/webp" });
}

const nameAt = (file: ArrayBuffer, at: number) =>
	String.fromCharCode(...new Uint8Array(file, at, 4));

/** Width and height, three bytes each. */
const sizeAt = (file: ArrayBuffer, at: number) =>
	new Uint8Array(file, at, 6).join();

const evenLength = (view: DataView, at: number) => {
	const length = view.getUint32(at + 4, true);
	return length + (length % 2);
};
