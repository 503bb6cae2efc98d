/*
 * Runs a motion engine inside a worker, with the files handed to it there.
 */
import { insideWorker } from "../worker/insideWorker.ts";
import { MotionEngine } from "./motionEngine.ts";

insideWorker((files) => new MotionEngine(files));
