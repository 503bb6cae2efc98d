import { insideWorker } from "../worker/insideWorker.ts";
import { FilmEraser } from "./filmEraser.ts";

insideWorker(() => new FilmEraser());
