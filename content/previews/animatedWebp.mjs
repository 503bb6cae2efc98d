/** Joins square WebP pictures into one that moves; each is shown for as many seconds as told. */
export function animatedWebp(pictures, size, seconds) {
	const header = Buffer.alloc(10);
	header[0] = 2; // Holds an animation.
	header.writeUIntLE(size - 1, 4, 3);
	header.writeUIntLE(size - 1, 7, 3);
	const frames = pictures.map((picture, i) => {
		const frame = Buffer.alloc(16);
		frame.writeUIntLE(size - 1, 6, 3);
		frame.writeUIntLE(size - 1, 9, 3);
		frame.writeUIntLE(Math.round(1000 * seconds[i]), 12, 3);
		return chunk("ANMF", Buffer.concat([frame, pixelsOf(picture)]));
	});
	return chunk(
		"RIFF",
		Buffer.concat([
			Buffer.from("WEBP"),
			chunk("VP8X", header),
			chunk("ANIM", Buffer.alloc(6)),
			...frames,
		]),
	);
}

function chunk(name, content) {
	const size = Buffer.alloc(4);
	size.writeUInt32LE(content.length);
	return Buffer.concat([
		Buffer.from(name),
		size,
		content,
		Buffer.alloc(content.length % 2),
	]);
}

/** The chunk with the pixels of a still picture. */
function pixelsOf(picture) {
	for (let at = 12; at < picture.length; ) {
		const length = 8 + picture.readUInt32LE(at + 4);
		if (
			picture.toString("latin1", at, at + 3) === "VP8" &&
			picture[at + 3] !== 88
		)
			return picture.subarray(at, at + length + (length % 2));
		at += length + (length % 2);
	}
	throw new Error("This is no WebP picture.");
}
