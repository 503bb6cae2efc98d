import { days } from "./scripts/days.ts";
import { travel } from "./scripts/travel.ts";

/** Those that come with the app, in their sections and in the order in which they are shown. */
export const templateSections = {
	Travel: travel,
	"Every day": days,
};

export const templates = Object.values(templateSections).flat();
