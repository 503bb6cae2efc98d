import { birthday } from "./birthday.mjs";
import { cafe } from "./cafe.mjs";
import { calm } from "./calm.mjs";
import { cinema } from "./cinema.mjs";
import { energy } from "./energy.mjs";
import { fun } from "./fun.mjs";
import { happy } from "./happy.mjs";
import { travel } from "./travel.mjs";
import { wedding } from "./wedding.mjs";
import { winter } from "./winter.mjs";

const sections = {
	...{ happy, calm, cafe, energy, cinema, travel, fun },
	...{ birthday, wedding, winter },
};

/** All songs with the section of the catalog that they belong to. */
export const songs = Object.entries(sections).flatMap(([section, songs]) =>
	songs.map((song) => ({ ...song, section })),
);
