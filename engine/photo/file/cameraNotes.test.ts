import { expect, test } from "vitest";
import { cameraNotes } from "./cameraNotes.testing.ts";
import { shareableNotes } from "./cameraNotes.ts";

const number = (value: number, bytes: number) =>
	Array.from(
		{ length: bytes },
		(_, at) => (value >> (8 * (bytes - 1 - at))) & 255,
	);
const text = (letters: string) => [...new TextEncoder().encode(letters)];
const box = (type: string, ...content: number[][]) => {
	const all = content.flat();
	return [...number(all.length + 8, 4), ...text(type), ...all];
};
const item = (id: number, type: string) =>
	box(
		"infe",
		number(2 << 24, 4),
		number(id, 2),
		number(0, 2),
		text(`${type}\0`),
	);

/** A file as phones write it: a picture, and behind it what the camera has noted. */
function heic(before: string, version: 0 | 1, isInMeta = false): Blob {
	const notes = [
		...number(before.length, 4),
		...text(before),
		...cameraNotes(),
	];
	const pixels = Array.from({ length: 3_000_000 }, () => 69);
	const start = box("ftyp", text("heic"), number(0, 4), text("mif1"));
	const metaWith = (pixelsAt: number) => {
		const place = (id: number, at: number, size: number, inMeta = false) => [
			...number(id, 2),
			...(version ? number(Number(inMeta), 2) : []),
			...number(0, 2),
			...number(1, 2),
			...number(at, 4),
			...number(size, 4),
		];
		return box(
			"meta",
			number(0, 4),
			box("hdlr", number(0, 8), text("pict"), number(0, 13)),
			box("iinf", number(0, 4), number(2, 2), item(1, "hvc1"), item(2, "Exif")),
			isInMeta ? box("idat", notes) : [],
			box(
				"iloc",
				number(version << 24, 4),
				number(0x4400, 2),
				number(2, 2),
				place(1, pixelsAt, pixels.length),
				isInMeta
					? place(2, 0, notes.length, true)
					: place(2, pixelsAt + pixels.length, notes.length),
			),
		);
	};
	const pixelsAt = start.length + metaWith(0).length + 8;
	const rest = isInMeta ? [] : notes;
	return new Blob([
		Uint8Array.from([...start, ...metaWith(pixelsAt)]),
		Uint8Array.from([
			...number(8 + pixels.length + rest.length, 4),
			...text("mdat"),
		]),
		Uint8Array.from(pixels),
		Uint8Array.from(rest),
	]);
}

test.each([
	["with a word before them", heic("Exif\0\0", 1)],
	["without one", heic("", 0)],
	["among what the file tells of itself", heic("", 1, true)],
])(
	"a HEIC photo's notes are found %s, and its place stays out",
	async (_, photo) => {
		const notes = await shareableNotes(photo);
		const said = new TextDecoder().decode(notes);
		expect(said).toContain("2026:05:04 10:20:30");
		expect(said).not.toContain("THE PLACE");
	},
);

test("damaged HEIC photos have no notes", async () => {
	const photo = heic("", 0);
	expect(await shareableNotes(photo.slice(0, 150))).toBeUndefined();
	expect(await shareableNotes(photo.slice(0, 5000))).toBeUndefined();
});
