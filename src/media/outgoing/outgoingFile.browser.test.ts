/*
 * Stores photos directly as local files, opens them with `OutgoingFile.open`, and checks the type,
 * name, notes and size of what comes out. Most are drawn on a canvas; some get camera notes, and
 * the moving ones also carry the place in a second block of notes and in a film at the end. Local
 * files must be loaded before the first write.
 */
import { beforeAll, expect, test } from "vitest";
import heicPhoto from "../../../engine/media/fixtures/green.heic?url";
import { cameraNotes } from "../../../engine/photo/file/cameraNotes.testing.ts";
import { tellAbout } from "../../../engine/photo/file/photoFile.ts";
import {
	listLocalFiles,
	loadLocalFiles,
	writeLocalFile,
} from "../../platform/files/localFiles.ts";
import { OutgoingFile } from "./outgoingFile.ts";

beforeAll(loadLocalFiles);

async function drawn(type: string): Promise<Blob> {
	// Wider than high, so that a turn shows: with camera notes it is expected as 100 × 200,
	// without them as 200 × 100.
	const canvas = new OffscreenCanvas(200, 100);
	canvas.getContext("2d")?.fillRect(0, 0, 200, 100);
	return canvas.convertToBlob({ type });
}

const withNotes = async (type: string) =>
	tellAbout(await drawn(type), { notes: cameraNotes() });

/** As phones keep a photo that moves: more notes in front, and a film behind it. */
async function movingPhoto(between = new Uint8Array()): Promise<Blob> {
	const photo = await withNotes("image/jpeg");
	const notes = new TextEncoder().encode("http://ns.adobe.com/ THE PLACE!");
	// The marker of a block of notes, then its length in two bytes, which count themselves: 31 + 2
	// = 33, so the high byte stays 0.
	const head = Uint8Array.of(0xff, 0xe1, 0, notes.length + 2);
	const film = "....ftypmp42 THE PLACE!";
	return new Blob([
		...[photo.slice(0, 2), head, notes, between, photo.slice(2), film],
	]);
}

test.each<
	[string, () => Promise<Blob>, type: string, size: string, date: boolean]
>([
	["moving.jpg", () => movingPhoto(), "image/jpeg", "100 × 200", true],
	[
		"damaged.jpg",
		() => movingPhoto(Uint8Array.of(0, 0xff, 0xd0, 0xff, 0xff)),
		"image/jpeg",
		"100 × 200",
		true,
	],
	["screen.png", () => withNotes("image/png"), "image/png", "100 × 200", true],
	["web.webp", () => drawn("image/webp"), "image/jpeg", "200 × 100", false],
	[
		"phone.heic",
		async () => (await fetch(heicPhoto)).blob(),
		"image/jpeg",
		"64 × 48",
		false,
	],
])(
	"a photo that was never edited leaves without its place: %s",
	async (name, photo, type, size, hasDate) => {
		const path = `projects/edit/${name}`;
		await writeLocalFile(path, await photo());
		const file = await OutgoingFile.open(path);
		expect(file.type).toBe(type);
		expect(file.name).toMatch(type === "image/png" ? /\.png$/ : /\.jpg$/);
		const text = await file.text();
		expect(text).not.toContain("THE PLACE");
		expect(text.includes("2026:05:04 10:20:30")).toBe(hasDate);
		const { width, height } = await createImageBitmap(file);
		expect(`${width} × ${height}`).toBe(size);
		// Photos that have to be redrawn pass through a file in this folder, which must be gone
		// afterwards.
		expect(listLocalFiles("out/")).toEqual([]);
	},
);
