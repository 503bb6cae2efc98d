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
	move: { title: "Whoosh", colors: ["#5f6b7a", "#30353f"] },
	tap: { title: "Click", colors: ["#5f6b7a", "#30353f"] },
	people: { title: "Reaction", colors: ["#5f6b7a", "#30353f"] },
	nature: { title: "Nature", colors: ["#4d7a55", "#27413c"] },
};

const bars = 15;

/** Bars as high as the sound is loud, on the colours of its section. */
function drawing([top, bottom], [left, right]) {
	const long = left.length / bars;
	const heights = Array.from({ length: bars }, (_, bar) => {
		let sum = 0;
		for (let n = Math.floor(bar * long); n < (bar + 1) * long; n += 7)
			sum += (left[n] ?? 0) ** 2 + (right[n] ?? 0) ** 2;
		return Math.sqrt(sum / long);
	});
	const highest = Math.max(...heights);
	const drawn = heights.map((height, bar) => {
		const size = Math.round(4 + 36 * (height / highest) ** 0.8);
		return `M${10 + bar * 4.3} ${40 - size / 2}v${size}`;
	});
	return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 80 80"><defs><linearGradient id="g" x2="1" y2="1"><stop stop-color="${top}"/><stop offset="1" stop-color="${bottom}"/></linearGradient></defs><path fill="url(#g)" d="M0 0h80v80H0z"/><path stroke="#fff" stroke-opacity=".9" stroke-width="2.2" stroke-linecap="round" d="${drawn.join("")}"/></svg>`;
}

mkdirSync(`${shipped}/${folder}/previews`, { recursive: true });
const catalog = { updatedAt: "2026-12-30T00:00:00Z" };
for (const [section, { title, colors }] of Object.entries(sections)) {
	const data = {};
	for (const { id, name } of [...songs, ...effects].filter(
		(sound) => sound.section === section,
	)) {
		const file = `assets/music/${id}.m4a`;
		if (!existsSync(`${shipped}/${file}`))
			throw new Error(`Render ${id} first`);
		const preview = `${folder}/previews/${id}.webp`;
		const sides = recorded(`${shipped}/${file}`);
		execFileSync(
			"convert",
			["-density", "192", "svg:-", "-quality", "80", `${shipped}/${preview}`],
			{ input: drawing(colors, sides) },
		);
		data[preview] = { name: { en: name }, attachments: [file] };
	}
	if (Object.keys(data).length)
		catalog[section] = { metadata: { title: { en: title } }, data };
}
writeFileSync(
	`${shipped}/${folder}/config.json`,
	`${JSON.stringify(catalog, null, "\t")}\n`,
);
