/** How files of older programs begin, none of which browsers open. */
const beginnings = [
	{ format: "AVI", at: 8, bytes: "AVI " },
	{ format: "WMV", at: 0, bytes: "\x30\x26\xb2\x75\x8e\x66\xcf\x11" },
	{ format: "FLV", at: 0, bytes: "FLV\x01" },
	{ format: "MPEG", at: 0, bytes: "\0\0\x01\xba" },
	{ format: "RealMedia", at: 0, bytes: ".RMF" },
];

/** The name of a kind of video that a file's first bytes announce and no browser opens. */
export function foreignFormatOf(start: Uint8Array): string | undefined {
	const text = String.fromCharCode(...start.subarray(0, 16));
	return beginnings.find(({ at, bytes }) => text.startsWith(bytes, at))?.format;
}
