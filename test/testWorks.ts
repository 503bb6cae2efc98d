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
};
