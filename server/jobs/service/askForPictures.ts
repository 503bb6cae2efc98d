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
	/** PNG files in the job's folder: the one that may change, and others that the prompt speaks of. */
	images: readonly string[];
	/** Where it is see-through, the first picture may change. */
	mask?: string;
}

/**
 * What has come for jobs, by their ids, until they end: those that are stopped and begun anew
 * need not ask, and pay, again.
 */
const arrived = new Map<string, Uint8Array[]>();
const mostArrived = 20;

/** The job has ended: nobody needs its pictures any more. */
export const forgetPictures = (job: string) => void arrived.delete(job);

/** Has the service make pictures out of one; gives their files, of which there is at least one. */
export async function askForPictures(
	job: Pick<OpenJob, "id" | "folder" | "onProgress"> & Asking,
	{ prompt, width, height, count = 1, images, mask }: PictureWish,
): Promise<Uint8Array[]> {
	const known = arrived.get(job.id);
	if (known) return known;
	const form = new FormData();
	const add = async (name: string, file: string) => {
		const path = join(job.folder, file);
		const picture = await openAsBlob(path, { type: "image/png" });
		form.append(name, picture, file);
	};
	for (const image of images)
		await add(images.length > 1 ? "image[]" : "image", image);
	if (mask) await add("mask", mask);
	form.set("prompt", prompt);
	form.set("n", String(count));
	form.set("size", `${width}x${height}`);
	const model = job.service?.models.image;
	if (model) form.set("model", model);
	const stop = watchTime("image", job.onProgress);
	try {
		const answer = await askService(job, "/v1/images/edits", form);
		const pictures = await picturesIn(answer, job);
		arrived.set(job.id, pictures);
		const [oldest = ""] = arrived.keys();
		if (arrived.size > mostArrived) arrived.delete(oldest);
		return pictures;
	} finally {
		stop();
	}
}

/** An answer holds its pictures, or says where they lie. */
async function picturesIn(
	response: Response,
	{ signal }: Pick<Asking, "signal">,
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
