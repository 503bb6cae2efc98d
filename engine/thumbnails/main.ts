import { insideWorker } from "../worker/insideWorker.ts";
import { ThumbnailReader } from "./thumbnailReader.ts";

// A thread of its own, so that playing never waits for small pictures.

insideWorker((files) => new ThumbnailReader(files));
