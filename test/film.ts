import { fileURLToPath } from "node:url";

/** Three seconds: one of red, of green and of blue, with a quiet tone of 440 Hz. */
export const film = fileURLToPath(new URL("threeColours.mp4", import.meta.url));

/** One that browsers can't play. */
export const oldFilm = fileURLToPath(new URL("oldVideo.avi", import.meta.url));
