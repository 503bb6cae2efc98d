import { readFileSync } from "node:fs";
import { expect, test } from "vitest";
import { shipped } from "../../scripts/shippedFiles.mjs";
import { films as tourFilms } from "../tour/films.ts";
import { type Film, films as homeFilms } from "./films.ts";

const videoAssets = "packages/gui_editor_video/assets";

/** The names of the files that a catalog offers. */
function offeredBy(folder: string): string[] {
	const config = readFileSync(`${shipped}/${folder}/config.json`, "utf8");
	return [...config.matchAll(/(\w+)\.(glsl|cube|json)"/g)].map(
		([, name = ""]) => name,
	);
}

const kinds: [string, string, (film: Film) => (string | undefined)[]][] = [
	[
		"filters",
		"packages/gui_editor/assets/filters",
		({ filters = [] }) => filters.map(({ name }) => name),
	],
	[
		"effects",
		`${videoAssets}/effects`,
		({ effects = [] }) => effects.map(({ name }) => name),
	],
	[
		"transitions",
		`${videoAssets}/video_transitions`,
		({ shots }) => shots.map(({ transition }) => transition?.[0]),
	],
	[
		"animations",
		`${videoAssets}/animations`,
		({ shots, insets = [], stickers = [] }) =>
			[...shots, ...insets, ...stickers].map(({ animation }) => animation),
	],
	[
		"animated texts",
		`${videoAssets}/text_styles`,
		({ texts = [] }) => texts.map(({ style }) => style),
	],
];

test.each(kinds)(
	"the films that newcomers see show only %s that they find",
	(_, folder, shownIn) => {
		const offered = offeredBy(folder);
		const films = Object.entries({ ...homeFilms, ...tourFilms });
		const missing = films.flatMap(([name, film]) =>
			shownIn(film)
				.filter((look) => look && !offered.includes(look))
				.map((look) => `${look} in ${name}`),
		);
		expect(missing).toEqual([]);
	},
);
