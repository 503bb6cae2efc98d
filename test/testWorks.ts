import { ffmpeg } from "../server/jobs/ffmpeg.ts";
import type { OpenJob } from "../server/jobs/work.ts";

/** What the server does for `testKinds`, by the files that would hold it. */
export const testWorks = {
	/** Twice as large, so that nobody takes it for the photo itself. */
	"./test/negative.ts": {
		work: (job: OpenJob<"/image/parallax">) =>
			ffmpeg(job, [
				...["-i", job.files.image.path, "-vf", "negate,scale=2*iw:-1"],
				job.output,
			]),
	},
	/** Negative where the mask is, see-through elsewhere. */
	"./test/repaint.ts": {
		work: (job: OpenJob<"/image/editPaint">) =>
			ffmpeg(job, [
				...["-i", job.files.image.path, "-i", job.files.mask.path],
				"-filter_complex",
				"[1]format=rgba,alphaextract[mask];[0]negate,format=rgba[new];[new][mask]alphamerge",
				job.output,
			]),
	},
};
