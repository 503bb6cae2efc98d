import {
	existsSync,
	mkdirSync,
	readdirSync,
	rmSync,
	writeFileSync,
} from "node:fs";

/**
 * What a catalog's tiles show, in their folder. Those that are there stay as they are, for each
 * machine draws them a little different; the ones that are named `again` are drawn anew, and with
 * "all" every one.
 */
export function openTiles(folder, again) {
	mkdirSync(folder, { recursive: true });
	const left = new Set(readdirSync(folder));
	const drawn = new Set();
	const pathOf = (id) => `${folder}/${id}.webp`;
	return {
		/** Whether one has to be drawn. */
		lacks(id) {
			left.delete(`${id}.webp`);
			if (!existsSync(pathOf(id))) return true;
			return [id, "all"].some((it) => again.includes(it)) && !drawn.has(id);
		},
		write(id, picture) {
			drawn.add(id);
			writeFileSync(pathOf(id), picture);
		},
		/** Those that nobody has asked for belong to nothing any more. */
		close() {
			for (const file of left) rmSync(`${folder}/${file}`);
		},
	};
}
