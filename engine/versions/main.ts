import { insideWorker } from "../worker/insideWorker.ts";
import { type PictureChanger, VersionMaker } from "./versionMaker.ts";

// Makes one other version of a clip's media; whoever started it then ends it.

insideWorker<PictureChanger>((files, page) => new VersionMaker(files, page));
