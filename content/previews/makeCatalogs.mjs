// Writes the catalogs of effects, animations, transitions and filters, and draws their
// previews with the engine: `node content/previews/makeCatalogs.mjs [kind …]`.
// Needs Debian's package tools and its network.
import { mkdirSync, readFileSync, rmSync, writeFileSync } from "node:fs";
import { animations } from "../animations/animations.mjs";
import { effectSections } from "../effects/effects.mjs";
import { filterSections } from "../filters/looks.mjs";
import { transitions } from "../transitions/transitions.mjs";
import { animatedWebp } from "./animatedWebp.mjs";
import { openStudio } from "./studio.mjs";

const shipped = "content/shipped/";
const video = "packages/gui_editor_video/assets";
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
	"Black and white": "face",
};

const catalogs = {
	filter: {
		folder: "packages/gui_editor/assets/filters",
		file: (id) => `${id}.cube`,
		sections: filterSections,
		pictures: (section) => [filterPictures[section]],
		moments: () => [[0, 1]],
		quality: 0.8,
	},
	effect: {
		folder: `${video}/effects`,
		file: (id) => `glsl/${id}.glsl`,
		sections: effectSections,
		pictures: (_, { picture }) => [picture],
		moments: () => moments(14, 0.1, 0.3),
		quality: 0.42,
	},
	animation: {
		folder: `${video}/animations`,
		file: (id) => `glsl/${id}.glsl`,
		sections: { All: animations },
		pictures: () => ["balloon"],
		moments: ({ part }) =>
			part ? [...moments(11, 0.09), [0.999, 0.4]] : restingMoments,
		quality: 0.42,
	},
	transition: {
		folder: `${video}/video_transitions`,
		file: (id) => `glsl/${id}.glsl`,
		sections: { All: transitions },
		pictures: () => ["beach", "peaks"],
		moments: () => restingMoments,
		quality: 0.42,
	},
};

const wanted = process.argv.slice(2);
const studio = await openStudio();
for (const [kind, catalog] of Object.entries(catalogs)) {
	if (wanted.length && !wanted.includes(kind)) continue;
	const { folder, sections } = catalog;
	const previews = `${shipped}${folder}/previews`;
	rmSync(previews, { recursive: true, force: true });
	mkdirSync(previews, { recursive: true });
	const content = { updatedAt: "2026-12-30T00:00:00Z" };
	for (const [section, items] of Object.entries(sections)) {
		const data = {};
		if (Object.keys(content).length === 1) data.none = { name: { en: "None" } };
		for (const [id, item] of Object.entries(items)) {
			const file = `${folder}/${catalog.file(id)}`;
			const timed = catalog.moments(item);
			const frames = await studio.draw({
				look: {
					kind,
					source: readFileSync(shipped + file, "utf8"),
					part: item.part,
					uniforms: defaultsOf(item.uniforms),
				},
				pictures: catalog.pictures(section, item),
				...{ width: size, height: size, type: "image/webp" },
				quality: catalog.quality,
				times: timed.map(([time]) => time),
			});
			const preview = `${folder}/previews/${id}.webp`;
			writeFileSync(
				shipped + preview,
				frames.length > 1
					? animatedWebp(
							frames,
							size,
							timed.map(([, seconds]) => seconds),
						)
					: frames[0],
			);
			data[preview] = {
				name: { en: item.name },
				attachments: [file],
				...(item.uniforms && { uniforms: item.uniforms }),
			};
		}
		content[section] = { metadata: { title: { en: section } }, data };
	}
	writeFileSync(
		`${shipped}${folder}/config.json`,
		`${JSON.stringify(content, null, "\t")}\n`,
	);
}
await studio.close();

function defaultsOf(uniforms = {}) {
	return Object.fromEntries(
		Object.entries(uniforms).map(([name, value]) => [name, value.default]),
	);
}
