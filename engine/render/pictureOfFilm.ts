import { MediaPool } from "../media/mediaPool.ts";
import {
	type EngineProject,
	emptyEngineProject,
} from "../project/engineProject.ts";
import type { EngineFiles } from "../protocol/files.ts";
import { type Steadying, steadyViews } from "../steady/steadyViews.ts";
import type { FramePlan, PictureLook } from "./framePlan.ts";
import { withFirstWords } from "./plan/firstWords.ts";
import { planFrame } from "./plan/planFrame.ts";
import { Renderer } from "./renderer.ts";

/** Whatever a project's pictures depend on. */
export interface Film
	extends Pick<
		EngineProject,
		"edl" | "durationSec" | "canvas" | "tracks" | "faceBlur"
	> {
	/** By path: how shaky films are made steady. */
	steadying: ReadonlyMap<string, Steadying>;
}

/** The film as the engine draws what is open. */
export function projectOf(
	{ steadying, ...film }: Film,
	fallbackFonts: EngineProject["fallbackFonts"],
): EngineProject {
	const steady = new Map(
		[...steadying].map(([path, how]) => [path, steadyViews(how)]),
	);
	return { ...emptyEngineProject, ...film, fallbackFonts, steady };
}

/**
 * One picture of a film, by itself, to stand for it: the one at a moment, or the first one
 * with all that is about to come into it in its place. Fails when a clip in it can't be read.
 */
export async function pictureOfFilm(
	film: Film,
	atSec: number | undefined,
	fallbackFonts: EngineProject["fallbackFonts"],
	mostPixels: number,
	files: Pick<EngineFiles, "open" | "contentOf">,
): Promise<ImageBitmap> {
	const project = projectOf(film, fallbackFonts);
	const plan =
		atSec === undefined
			? atRest(withFirstWords(planFrame(project, 0)))
			: withFirstWords(planFrame(project, atSec));
	const { width, height } = film.canvas;
	const scale = Math.min(1, Math.sqrt(mostPixels / (width * height)));
	const canvas = new OffscreenCanvas(
		Math.max(1, Math.round(width * scale)),
		Math.max(1, Math.round(height * scale)),
	);
	const pool = new MediaPool(files, true);
	const pictures = await pool.pictures(plan.pictures);
	try {
		if (plan.clips.some(({ clipId }) => !pictures.has(clipId)))
			throw new Error("A clip of the film can't be read.");
		const renderer = new Renderer(canvas, files.open, () => {});
		try {
			return await renderer.drawAlone(plan, pictures);
		} finally {
			renderer.close();
		}
	} finally {
		for (const picture of pictures.values()) picture.close();
		pool.close();
	}
}

/** Animations begin with nothing to be seen, too. */
function atRest(plan: FramePlan): FramePlan {
	const rest = <Layer extends { look: PictureLook }>(layer: Layer): Layer => ({
		...layer,
		look: { ...layer.look, animations: [] },
	});
	return {
		...plan,
		clips: plan.clips.map(rest),
		overlays: plan.overlays.map(rest),
		soon: { texts: [], effects: [], transitions: [] },
	};
}
