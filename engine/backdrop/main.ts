import { insideWorker } from "../worker/insideWorker.ts";
import { BackdropEngine } from "./backdropEngine.ts";

insideWorker((files) => new BackdropEngine(files));
