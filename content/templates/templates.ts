import type { TemplateScript } from "./script.ts";
import { energy } from "./scripts/energy.ts";
import { family } from "./scripts/family.ts";
import { food } from "./scripts/food.ts";
import { love } from "./scripts/love.ts";
import { party } from "./scripts/party.ts";
import { seasons } from "./scripts/seasons.ts";
import { travel } from "./scripts/travel.ts";

const moods = [travel, party, family, energy, love, food, seasons];

/** One of each mood after the other, until all have come. */
function mixed(): TemplateScript[] {
	const longest = Math.max(...moods.map(({ length }) => length));
	return Array.from({ length: longest }, (_, at) =>
		moods.flatMap((scripts) => scripts[at] ?? []),
	).flat();
}

/** Those that come with the app, in the order in which they are shown. */
export const templates = mixed();
