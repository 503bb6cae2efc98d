// Writes the catalog of music and effects, with a small picture of how each one sounds:
// `node content/music/makeCatalog.mjs`, after the sounds were rendered.
import { execFileSync } from "node:child_process";
import { existsSync, mkdirSync, writeFileSync } from "node:fs";
import { effects } from "./effects/effects.mjs";
import { recorded } from "./samples.mjs";
import { songs } from "./songs/songs.mjs";

const shipped = `${import.meta.dirname}/../shipped`;
const folder = "packages/gui_editor_video/assets/music";

const sections = {
	happy: { title: "Happy", colors: ["#f7a531", "#e0457b"] },
	calm: { title: "Calm", colors: ["#3f8fb5", "#3a4c9c"] },
	cafe: { title: "Café", colors: ["#a8734a", "#5d3a52"] },
	energy: { title: "Energy", colors: ["#e2375d", "#5b2bc4"] },
	cinema: { title: "Cinema", colors: ["#51617f", "#1f2540"] },
	travel: { title: "Travel", colors: ["#3aa66b", "#1f6f8f"] },
	fun: { title: "Fun", colors: ["#d86ae0", "#4f6df5"] },
	birthday: { title: "Birthday", colors: ["#ff8a5c", "#d93f8f"] },
	wedding: { title: "Wedding", colors: ["#d9a7a0", "#8c6a86"] },
	winter: { title: "Winter", colors: ["#8fc3de", "#4a63a8"] },
	move: { title: "Whoosh", colors: ["#5f6b7a", "#30353f"] },
	tap: { title: "Click", colors: ["#5f6b7a", "#30353f"] },
	people: { title: "Reaction", colors: ["#5f6b7a", "#30353f"] },
	nature: { title: "Nature", colors: ["#4d7a55", "#27413c"] },
};

const bars = 15;

/** Bars as high as the sound is loud, on the colours of its section. */
function draw(path, [top, bottom], [left, right]) {
	const long = left.length / bars;
	const heights = Array.from({ length: bars }, (_, bar) => {
		let sum = 0;
		for (let n = Math.floor(bar * long); n < (bar + 1) * long; n += 7)
			sum += (left[n] ?? 0) ** 2 + (right[n] ?? 0) ** 2;
		return Math.sqrt(sum / long);
	});
	const highest = Math.max(...heights);
	const lines = heights.map((height, bar) => {
		const half = 4 + 34 * (height / highest) ** 1.6;
		const x = 21 + bar * 8.4;
		return `line ${x},${80 - half} ${x},${80 + half}`;
	});
	execFileSync("convert", [
		...["-size", "160x160", "-define", "gradient:angle=145"],
		...[`gradient:${top}-${bottom}`, "-fill", "none", "-stroke", "#ffffffe6"],
		...[
			"-strokewidth",
			"4.4",
			"-draw",
			`stroke-linecap round ${lines.join(" ")}`,
		],
		...["-quality", "82", path],
	]);
}

mkdirSync(`${shipped}/${folder}/previews`, { recursive: true });
const catalog = { updatedAt: "2026-12-31T00:00:00Z" };
for (const [section, { title, colors }] of Object.entries(sections)) {
	const data = {};
	for (const { id, name } of [...songs, ...effects].filter(
		(sound) => sound.section === section,
	)) {
		const file = `assets/music/${id}.m4a`;
		if (!existsSync(`${shipped}/${file}`))
			throw new Error(`Render ${id} first`);
		const preview = `${folder}/previews/${id}.webp`;
		// What was shipped stays as it is.
		if (!existsSync(`${shipped}/${preview}`))
			draw(`${shipped}/${preview}`, colors, recorded(`${shipped}/${file}`));
		data[preview] = { name: { en: name }, attachments: [file] };
	}
	if (Object.keys(data).length)
		catalog[section] = { metadata: { title: { en: title } }, data };
}
writeFileSync(
	`${shipped}/${folder}/config.json`,
	`${JSON.stringify(catalog, null, "\t")}\n`,
);
