import type { EngineFiles } from "../../engine/protocol/files.ts";
import { openStorageFile } from "../backend/storage/storageFiles.ts";
import { engineFiles } from "../platform/files/localFiles.ts";

/** What the engines' workers may read and write: fonts and the like may be shipped files. */
export const appFiles: EngineFiles = { ...engineFiles, open: openStorageFile };
