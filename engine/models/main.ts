import { insideWorker } from "../worker/insideWorker.ts";
import { ModelEngine } from "./modelEngine.ts";
import type { ModelHost } from "./models.ts";

insideWorker<ModelHost>((files, host) => new ModelEngine(files, host));
