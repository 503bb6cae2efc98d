import type { EngineProject } from "../project/engineProject.ts";
import type { VideoFormat } from "./encodingSettings.ts";
import type { PictureChoice } from "./filmedPictures.ts";

/** All that decides about the saved pictures. */
export interface SavedFilm {
	project: EngineProject;
	format: VideoFormat;
	choice: PictureChoice;
}
