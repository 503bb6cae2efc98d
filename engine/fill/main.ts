import { insideWorker } from "../worker/insideWorker.ts";
import { FilmEraser } from "./filmEraser.ts";

insideWorker((files) => new FilmEraser(files));
