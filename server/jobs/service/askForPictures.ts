import { openAsBlob } from "node:fs";
import { join } from "node:path";
import { jobStatus } from "../../../protocol/jobs.ts";
import type { OpenJob } from "../work.ts";
import {
	type Asking,
	askService,
	fetchFrom,
	ServiceError,
} from "./askService.ts";
import { watchTime } from "./watchTime.ts";

interface PictureWish {
	prompt: string;
	width: number;
	height: number;
	/** So many others; 1 when absent. */
	count?: number;
	/** PNG files in the job's folder. Where the mask is see-through, the picture may change. */
	image: string;
	mask?: string;
}

/**
 * What came for jobs that were stopped afterwards, by their ids: those that are begun anew need
 * not ask, and pay, again.
 */
const unused = new Map<string, Uint8Array[]>();
const mostUnused = 10;

/** Has the service make pictures out of one; gives their files, of which there is at least one. */
export async function askForPictures(
	job: Pick<OpenJob, "id" | "folder" | "signal" | "service" | "onProgress">,
	{ prompt, width, height, count = 1, ...files }: PictureWish,
): Promise<Uint8Array[]> {
	const keepIfStopped = (pictures: Uint8Array[]) => {
		job.signal.addEventListener("abort", () => {
			unused.set(job.id, pictures);
			const [oldest = ""] = unused.keys();
			if (unused.size > mostUnused) unused.delete(oldest);
		});
		return pictures;
	};
	const known = unused.get(job.id);
	unused.delete(job.id);
	if (known) return keepIfStopped(known);
	const form = new FormData();
	for (const [name, file] of Object.entries(files)) {
		const path = join(job.folder, file);
		const picture = await openAsBlob(path, { type: "image/png" });
		form.set(name, picture, `${name}.png`);
	}
	form.set("prompt", prompt);
	form.set("n", String(count));
	form.set("size", `${width}x${height}`);
	const model = job.service?.models.image;
	if (model) form.set("model", model);
	const stop = watchTime("image", job.onProgress);
	try {
		const answer = await askService(job, "/v1/images/edits", form);
		return keepIfStopped(await picturesIn(answer, job));
	} finally {
		stop();
	}
}

/** An answer holds its pictures, or says where they lie. */
async function picturesIn(
	response: Response,
	{ signal }: Asking,
): Promise<Uint8Array[]> {
	const answer = (await response.json().catch(noPicture)) as {
		data?: { b64_json?: string; url?: string }[];
	};
	const pictures = (answer?.data ?? []).map(async ({ b64_json, url }) => {
		if (b64_json) return Buffer.from(b64_json, "base64");
		if (!url || !/^https?:/.test(url)) return noPicture("There is none in it");
		const file = await fetchFrom(url, signal);
		return file.ok
			? file.bytes()
			: noPicture(`It is answered with ${file.status}`);
	});
	if (!pictures.length) noPicture("The answer is empty");
	return Promise.all(pictures);
}

/** What came is of no use, which is nobody's fault who has asked for it. */
export function noPicture(reason: unknown): never {
	throw new ServiceError(jobStatus.noResult, `No picture came: ${reason}`);
}
