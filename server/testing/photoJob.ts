import { execFileSync } from "node:child_process";
import { randomUUID } from "node:crypto";
import type { JobRoute } from "../../protocol/jobs.ts";
import type { TestServer } from "./testServer.ts";
import { newsOf, upload, type Visitor } from "./testVisitor.ts";

/** Pixels of four bytes each. */
export interface Pixels {
	width: number;
	height: number;
	data: Buffer;
}

/** Has a server work on a picture, and gives the picture that comes back, with its file. */
export async function workOnPhoto(
	{ address }: TestServer,
	visitor: Visitor,
	route: JobRoute,
	photo: Buffer,
): Promise<Pixels & { file: Uint8Array<ArrayBuffer> }> {
	await upload(address, visitor, "remote/photo", Uint8Array.from(photo));
	const job_id = randomUUID();
	const order = { job_id, route, path_in_image: "remote/photo" };
	await visitor("call/job_create", order);
	const news = (await newsOf(visitor, job_id)).at(-1);
	if (!news?.download_url) throw new Error(`It ended with ${news?.status}`);
	const result = await fetch(new URL(news.download_url, address));
	const file = new Uint8Array(await result.arrayBuffer());
	const convert = (...to: string[]) =>
		execFileSync("ffmpeg", ["-v", "error", "-i", "-", ...to, "-"], {
			input: file,
			maxBuffer: 2 ** 28,
		});
	const png = convert("-f", "image2pipe", "-c:v", "png");
	const data = convert("-f", "rawvideo", "-pix_fmt", "rgba");
	const [width, height] = [png.readUInt32BE(16), png.readUInt32BE(20)];
	return { width, height, data, file };
}

export function writePng({ width, height, data }: Pixels): Buffer {
	const size = `${width}x${height}`;
	const raw = ["-f", "rawvideo", "-pix_fmt", "rgba", "-s", size, "-i", "-"];
	const png = ["-f", "image2pipe", "-c:v", "png", "-"];
	return execFileSync("ffmpeg", ["-v", "error", ...raw, ...png], {
		input: data,
	});
}
