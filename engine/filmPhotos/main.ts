/*
 * Lets a worker do the conversion of photos for films.
 */
import { insideWorker } from "../worker/insideWorker.ts";
import { FilmPhotos } from "./filmPhotos.ts";

insideWorker(() => new FilmPhotos());
