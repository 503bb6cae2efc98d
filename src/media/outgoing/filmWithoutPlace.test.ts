import { execFile } from "node:child_process";
import { mkdtemp, readFile, rm, writeFile } from "node:fs/promises";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { promisify } from "node:util";
import { afterAll, beforeAll, expect, test } from "vitest";
import { filmWithoutPlace } from "./filmWithoutPlace.ts";

const run = promisify(execFile);
const place = "+48.8577+002.2950/";
let folder: string;

beforeAll(async () => {
	folder = await mkdtemp(join(tmpdir(), "klipora-film-"));
	const words = "1\n00:00:00,000 --> 00:00:00,500\nGPS(2.2950,48.8577,16)\n\n";
	await writeFile(join(folder, "places.srt"), words);
});

afterAll(() => rm(folder, { recursive: true }));

const ffmpeg = (...args: string[]) =>
	run("ffmpeg", ["-v", "error", "-y", ...args], { cwd: folder });

/** All of a film's pictures and sounds come down to one number. */
const contentOf = async (name: string) =>
	(await ffmpeg("-i", name, "-map", "0:v", "-map", "0:a", "-f", "md5", "-"))
		.stdout;

const notesOf = async (name: string): Promise<string> =>
	(await run("ffprobe", ["-v", "error", "-show_format", name], { cwd: folder }))
		.stdout;

test.each([
	["phone.mp4", []],
	["camera.mp4", ["-movflags", "faststart"]],
	["tablet.mov", ["-movflags", "use_metadata_tags"]],
	["old.mov", []],
])(
	"%s gives its place to nobody, and keeps its content and date",
	async (name, options) => {
		await ffmpeg(
			...["-f", "lavfi", "-i", "testsrc=d=1:s=64x64:r=5"],
			...["-f", "lavfi", "-i", "sine=d=1", "-i", "places.srt"],
			...["-map", "0", "-map", "1", "-map", "2", "-c:s", "mov_text"],
			...["-metadata", `location=${place}`],
			...["-metadata", `com.apple.quicktime.location.ISO6709=${place}`],
			...["-metadata", "creation_time=2021-05-04T10:20:30Z"],
			...[...options, name],
		);
		const film = await readFile(join(folder, name));
		// They did not say yet what kind of film it is.
		if (name === "old.mov") film.write("wide", 4);
		expect(film.includes("GPS(")).toBe(true);
		expect(await notesOf(name)).toContain(place);

		const plain = await filmWithoutPlace(new Blob([film]));
		expect(plain.size).toBe(film.length);
		const written = Buffer.from(await plain.arrayBuffer());
		expect(written.includes("GPS(")).toBe(false);
		expect(written.includes("48.85")).toBe(false);
		await writeFile(join(folder, `plain_${name}`), written);
		expect(await contentOf(`plain_${name}`)).toBe(await contentOf(name));
		const notes = await notesOf(`plain_${name}`);
		expect(notes).not.toContain("location");
		expect(notes).toContain("2021-05-04T10:20:30");
	},
);

test("what is no film stays as it is", async () => {
	const letter = new Blob(["Dear Ann, here are the photos."]);
	expect(await (await filmWithoutPlace(letter)).text()).toBe(
		await letter.text(),
	);
});
