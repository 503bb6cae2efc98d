import { pictureFile } from "../../../engine/media/pictures/pictureFile.ts";
import { readUpright } from "../../../engine/photo/file/readPhoto.ts";
import type { Steadying } from "../../../engine/steady/steadyViews.ts";
import { readAppFileString } from "../../backend/storage/storageFiles.ts";
import { startVersionMaker } from "../../native/versionMaker.ts";
import {
	openLocalFile,
	writeLocalFile,
} from "../../platform/files/localFiles.ts";
import { mediaKindOfPath } from "../view/mediaKind.ts";

/** The styles that films and photos can be drawn in. */
export const styleCatalog =
	"packages/gui_editor_video/assets/ai_video_editing/config.json";

/** Those of its sections that the phone draws itself; all others ask a model. */
export const drawnSections = ["Drawn", "Painted", "Printed", "Built", "Filmed"];

/** Styles that the phone draws, too, for projects and templates which have them already. */
export const pastSection = "Past";

/** Wishes for a model that suit any film. */
export const askedSections = [
	"Weather",
	"Sky",
	"Lighting",
	"Relighting",
	"FloatingElements",
];

interface Restyling {
	/** A film or a photo on this device. */
	from: string;
	/** Where the new one goes: an .mp4 or a .png. */
	to: string;
	/** The shader of a style, the first file of its entry in the catalog. */
	style: string;
	/** Only this part of the film, in seconds. */
	part?: readonly [fromSec: number, toSec: number];
	/** How the film is kept steady, where it is. */
	steadying?: Steadying;
	/** By how many quarters clockwise it is turned where it is shown. */
	turns?: number;
	signal: AbortSignal;
	/** From 0 to 1. */
	onProgress?: (share: number) => void;
}

/** Draws a film or a photo in a style, on this device. The sound of a film stays as it is. */
export async function restyleMedia({
	from,
	to,
	style,
	part,
	steadying,
	turns = 0,
	signal,
	onProgress = () => {},
}: Restyling): Promise<void> {
	const shader = await readAppFileString(style);
	signal.throwIfAborted();
	const maker = startVersionMaker();
	const stop = () => maker.end();
	signal.addEventListener("abort", stop);
	try {
		if (mediaKindOfPath(from) === "video") {
			await maker.calls.restyle(
				...([from, to, shader, part, steadying, onProgress, turns] as const),
			);
			return;
		}
		const photo = await readUpright(await openLocalFile(from));
		const drawn = await maker.calls.restylePicture(photo, shader, turns);
		await writeLocalFile(to, await pictureFile(drawn, "image/png"));
	} finally {
		signal.removeEventListener("abort", stop);
		maker.end();
	}
}
