import { Engine } from "./engine.ts";
import type { EngineHost } from "./engineHost.ts";
import { insideWorker } from "./insideWorker.ts";

insideWorker<EngineHost>((files, page) => new Engine(files, page));
