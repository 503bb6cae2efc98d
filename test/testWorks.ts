import { ffmpeg } from "../server/jobs/ffmpeg.ts";
import type { Photo } from "../server/jobs/openPhoto.ts";
import { runProgram } from "../server/jobs/runProgram.ts";
import type { OpenJob } from "../server/jobs/work.ts";

/** A job of a kind that only tests know. */
interface TestJob extends Omit<OpenJob, "files" | "options"> {
	files: { image: Photo };
	options: { color: string };
}

/** What the server does for `testKinds`, by the files that would hold it. */
export const testWorks = {
	/** Twice as large, so that nobody takes it for the photo itself. */
	"./test/negative.ts": {
		work: (job: TestJob) =>
			ffmpeg(job, [
				...["-i", job.files.image.path, "-vf", "negate,scale=2*iw:-1"],
				job.output,
			]),
	},
	"./test/draw.ts": {
		work: (job: TestJob) =>
			runProgram(
				[
					...(["ffmpeg", "-v", "error", "-f", "lavfi"] as const),
					...["-i", `color=${job.options.color}:s=64x48`],
					...["-frames:v", "1", job.output],
				],
				job,
				() => {},
			),
	},
};
