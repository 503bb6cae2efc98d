import { blackAndWhiteLooks } from "./looks/blackAndWhite.mjs";
import { filmLooks } from "./looks/film.mjs";
import { foodLooks } from "./looks/food.mjs";
import { nightLooks } from "./looks/night.mjs";
import { portraitLooks } from "./looks/portrait.mjs";
import { travelLooks } from "./looks/travel.mjs";

/** The filters by section, in the order in which they are offered. */
export const filterSections = {
	Film: filmLooks,
	Portrait: portraitLooks,
	Food: foodLooks,
	Travel: travelLooks,
	Night: nightLooks,
	"B&W": blackAndWhiteLooks,
};
