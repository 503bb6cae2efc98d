import { happy } from "./happy.mjs";

const sections = { happy };

/** All songs with the section of the catalog that they belong to. */
export const songs = Object.entries(sections).flatMap(([section, songs]) =>
	songs.map((song) => ({ ...song, section })),
);
