import { insideWorker } from "../worker/insideWorker.ts";
import { PhotoEngine } from "./photoEngine.ts";

insideWorker((files) => new PhotoEngine(files));
