import { insideWorker } from "../worker/insideWorker.ts";
import { WaveformReader } from "./waveformReader.ts";

// Several of these threads share a long sound.

insideWorker((files) => new WaveformReader(files.open));
