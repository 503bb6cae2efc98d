import { insideWorker } from "../worker/insideWorker.ts";
import { PhotoEngine, type PhotoEngineHost } from "./photoEngine.ts";

insideWorker<PhotoEngineHost>((files, page) => new PhotoEngine(files, page));
