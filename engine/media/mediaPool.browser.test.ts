import { expect, test } from "vitest";
import { MediaPool } from "./mediaPool.ts";
import { makeVideo } from "./testVideo.ts";

test("pieces of a film share what is read of it for as long as one of them is left", async () => {
	const film = await makeVideo({ seconds: 1 });
	const opened: string[] = [];
	const pool = new MediaPool({
		open: async (path) => {
			opened.push(path);
			return film;
		},
		contentOf: async (path) => (path === "/other.mp4" ? "other" : "film"),
	});
	const pieces = ["/first.mp4", "/second.mp4", "/third.mp4"];
	const showsAll = async (paths: readonly string[]) => {
		const wanted = paths.map((path) => ({ key: path, path, sourceSec: 0.5 }));
		const pictures = await pool.pictures(wanted);
		for (const picture of pictures.values()) picture.close();
		expect([...pictures.keys()].sort()).toEqual([...paths].sort());
	};
	await showsAll([...pieces, "/other.mp4"]);
	expect(opened.sort()).toEqual(["/first.mp4", "/other.mp4"]);
	pool.keepOnly(new Set(["/second.mp4"]));
	await showsAll(["/second.mp4", "/third.mp4"]);
	expect(opened).toHaveLength(2);
	pool.close();
	await showsAll(["/first.mp4"]);
	expect(opened).toHaveLength(3);
	pool.close();
});
