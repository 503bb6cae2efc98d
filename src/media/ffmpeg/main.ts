import { insideWorker } from "../../../engine/worker/insideWorker.ts";
import { FfmpegProgram } from "./ffmpegProgram.ts";

insideWorker((files) => new FfmpegProgram(files));
