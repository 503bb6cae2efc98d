import { insideWorker } from "../worker/insideWorker.ts";
import { ModelEngine } from "./modelEngine.ts";
import type { ModelHost } from "./models.ts";

insideWorker<ModelHost>((_files, host) => new ModelEngine(host));
