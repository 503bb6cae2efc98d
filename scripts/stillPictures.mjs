import { readFileSync, statSync } from "node:fs";
import { join } from "node:path";
import { listShipped, shipped } from "./shippedFiles.mjs";

const chunkHead = 8;
const frameHead = 16;
/** By then, most that moves has come. */
const shownShare = 0.55;

/**
 * One picture of a moving WebP as a file of its own; nothing for still ones, and where pictures
 * only tell what has changed since the one before.
 */
export function stillOfWebp(file) {
	const frames = [];
	let size = "";
	for (let at = 12; at + chunkHead <= file.length; ) {
		const name = nameAt(file, at);
		const begin = at + chunkHead;
		if (name === "VP8X") size = sizeAt(file, begin + 4);
		if (name === "ANMF" && sizeAt(file, begin + 6) === size) frames.push(begin);
		at = begin + evenLength(file, at);
	}
	const frame = frames[Math.floor(frames.length * shownShare)];
	if (frame === undefined || frames.length < 2) return undefined;
	const picture = frame + frameHead;
	if (!nameAt(file, picture).startsWith("VP8")) return undefined;
	const length = chunkHead + evenLength(file, picture);
	const head = Buffer.from("RIFF    WEBP");
	head.writeUInt32LE(4 + length, 4);
	return Buffer.concat([head, file.subarray(picture, picture + length)]);
}

const nameAt = (file, at) => file.toString("latin1", at, at + 4);

/** Width and height, three bytes each. */
const sizeAt = (file, at) => file.toString("hex", at, at + 6);

const evenLength = (file, at) => {
	const length = file.readUInt32LE(at + 4);
	return length + (length % 2);
};

/** By the path of the moving one, each with the time when that was written. */
const known = new Map();

function stillOf(path) {
	const file = join(shipped, path);
	const { mtimeMs } = statSync(file);
	const before = known.get(path);
	if (before?.mtimeMs === mtimeMs) return before.still;
	const still = stillOfWebp(readFileSync(file));
	known.set(path, { mtimeMs, still });
	return still;
}

/** Of all moving pictures that the app ships: "wave.still.webp" lies beside "wave.webp". */
export function listStills() {
	return listShipped()
		.filter((path) => /^(assets|packages)\/.*\.webp$/.test(path))
		.map((path) => [path.replace(/webp$/, "still.webp"), stillOf(path)])
		.filter(([, still]) => still);
}

/** Serves and builds one picture of each moving one, for lists that are being scrolled. */
export function stillPictures() {
	return {
		name: "still-pictures",
		configureServer(server) {
			server.middlewares.use((request, response, next) => {
				const path = request.url.slice(1);
				const still =
					path.endsWith(".still.webp") &&
					listStills().find(([name]) => name === path)?.[1];
				if (!still) return next();
				response.setHeader("content-type", "image/webp");
				response.end(still);
			});
		},
		generateBundle() {
			for (const [fileName, source] of listStills())
				this.emitFile({ type: "asset", fileName, source });
		},
	};
}
