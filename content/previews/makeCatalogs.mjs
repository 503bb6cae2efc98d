// Writes the catalogs of effects, animations, transitions and filters, the filters themselves,
// and draws with the engine what their tiles show: `node content/previews/makeCatalogs.mjs
// [look …]` makes these looks again, and those that are new; "all" draws all again. Files of
// looks that are offered no more stay, for the films that have them. Needs Debian's package
// tools and its network.
import { existsSync, readFileSync, writeFileSync } from "node:fs";
import { basename } from "node:path";
import { animationSections } from "../animations/animations.mjs";
import { effectSections } from "../effects/effects.mjs";
import {
	movingEffects,
	photoEffectSections,
} from "../effects/photoEffects.mjs";
import { filterSections } from "../filters/looks.mjs";
import { writeFilter } from "../filters/writeFilter.mjs";
import { transitionSections } from "../transitions/transitions.mjs";
import { writeTransition } from "../transitions/writeTransition.mjs";
import { animatedWebp } from "./animatedWebp.mjs";
import { openStudio } from "./studio.mjs";
import { openTiles } from "./tiles.mjs";

const shipped = "content/shipped/";
const video = "packages/gui_editor_video/assets";
const both = "packages/gui_editor/assets";
const size = 160;

/** Moments that follow each other, and how long each is shown, in seconds. */
const moments = (count, step, start = 0) =>
	Array.from({ length: count }, (_, i) => [start + i * step, step]);

/** Rests at both ends, so that one sees from what to what it leads. */
const restingMoments = [[0, 0.5], ...moments(11, 0.08, 0.1), [0.999, 0.6]];

const filterPictures = {
	Film: "car",
	Portrait: "face",
	Food: "pancakes",
	Travel: "beach",
	Night: "launch",
	"B&W": "face",
};

const shader = (id) => `glsl/${id}.glsl`;

const catalogs = [
	{
		kind: "filter",
		folder: `${both}/filters`,
		file: (id) => `${id}.cube`,
		write: writeFilter,
		sections: filterSections,
		pictures: (section) => [filterPictures[section]],
		moments: () => [[0, 1]],
	},
	{
		kind: "effect",
		folder: `${video}/effects`,
		file: shader,
		sections: effectSections,
		pictures: (_, { picture }) => [picture],
		moments: () => moments(14, 0.1, 0.3),
	},
	{
		kind: "effect",
		folder: `${both}/effects`,
		file: shader,
		sections: photoEffectSections,
		pictures: (_, { picture }) => [picture],
		moments: () => [[0, 1]],
		// Photos can have most of those of films as well.
		others: `${video}/effects`,
	},
	{
		kind: "animation",
		folder: `${video}/animations`,
		file: shader,
		sections: animationSections,
		pictures: () => ["balloon"],
		// The first picture is there when nothing moves yet, so it is not an empty one.
		moments: ({ part }) =>
			part
				? [...moments(11, 0.09), [0.999, 0.4]]
				: [[0.999, 0.9], ...moments(12, 0.08, 0.04)],
	},
	{
		kind: "transition",
		folder: `${video}/video_transitions`,
		file: shader,
		write: writeTransition,
		sections: {
			All: Object.assign({}, ...Object.values(transitionSections)),
			...transitionSections,
		},
		pictures: () => ["beach", "peaks"],
		moments: () => restingMoments,
	},
];

const again = process.argv.slice(2);
let studio;
for (const catalog of catalogs) {
	await drawPreviews(catalog);
	writeCatalog(catalog);
}
await studio?.close();

async function drawPreviews(catalog) {
	const { kind, folder, sections } = catalog;
	const previews = `${shipped}${folder}/previews`;
	const tiles = openTiles(previews, again);
	for (const [section, items] of Object.entries(sections))
		for (const [id, item] of Object.entries(items)) {
			const source = `${shipped}${folder}/${catalog.file(id)}`;
			if (!existsSync(source) || again.includes(id))
				catalog.write?.(source, item);
			if (!tiles.lacks(id)) continue;
			const timed = catalog.moments(item);
			studio ??= await openStudio();
			const frames = await studio.draw({
				look: {
					kind,
					source: readFileSync(source, "utf8"),
					part: item.part,
					uniforms: defaultsOf(item.uniforms),
				},
				pictures: catalog.pictures(section, item),
				...{ width: size, height: size, type: "image/webp" },
				quality: timed.length > 1 ? 0.42 : 0.8,
				times: timed.map(([time]) => time),
			});
			const seconds = timed.map(([, seconds]) => seconds);
			tiles.write(
				id,
				frames.length > 1 ? animatedWebp(frames, size, seconds) : frames[0],
			);
		}
	tiles.close();
}

function writeCatalog({ folder, file, sections, others }) {
	const content = {};
	for (const [section, items] of Object.entries(sections)) {
		const data = {};
		for (const [id, { name, uniforms, seconds }] of Object.entries(items))
			data[`${folder}/previews/${id}.webp`] = {
				name: { en: name },
				attachments: [`${folder}/${file(id)}`],
				uniforms,
				defaultDurationSec: seconds,
			};
		content[section] = { metadata: { title: { en: section } }, data };
	}
	if (others) {
		const more = JSON.parse(readFileSync(`${shipped}${others}/config.json`));
		for (const [section, { metadata, data }] of Object.entries(more)) {
			if (!data) continue;
			for (const path of Object.keys(data))
				if (path === "none" || movingEffects.includes(basename(path, ".webp")))
					delete data[path];
			content[section] ??= { metadata, data: {} };
			Object.assign(content[section].data, data);
		}
	}
	const [first] = Object.values(content);
	first.data = { none: { name: { en: "None" } }, ...first.data };
	writeFileSync(
		`${shipped}${folder}/config.json`,
		`${JSON.stringify({ updatedAt: "2026-12-30T00:00:00Z", ...content }, null, "\t")}\n`,
	);
}

function defaultsOf(uniforms = {}) {
	return Object.fromEntries(
		Object.entries(uniforms).map(([name, value]) => [name, value.default]),
	);
}
