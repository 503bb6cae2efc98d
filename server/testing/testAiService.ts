import { execFile } from "node:child_process";
import { mkdtemp, readFile, rm, writeFile } from "node:fs/promises";
import { createServer, type IncomingMessage } from "node:http";
import type { AddressInfo } from "node:net";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { promisify } from "node:util";
import { no, TestFilms } from "./testFilms.ts";
import { transcribe } from "./transcribe.ts";

const run = promisify(execFile);

/** What it does with the next pictures. */
export type Mood =
	| "paints"
	| "gives an address"
	| "refuses"
	| "is busy"
	| "breaks pictures"
	| "hangs up";

interface Wish {
	prompt: string;
	model: string | null;
	size: string | null;
	hasMask: boolean;
}

/** A file or something for a program; nothing where the connection breaks. */
type Answer = readonly [status: number, body: object] | "nothing";

/**
 * A service of the kind that an operator names, until `stop`. It paints what it may paint in
 * negative colours, or like the second picture, smaller than asked, and all else a little
 * darker, as models do.
 */
export async function startAiService(key = "the key") {
	const wishes: Wish[] = [];
	const films = new TestFilms();
	const service = {
		settings: {
			address: "",
			key,
			models: { image: "painter-1", film: "filmer-1" },
		},
		mood: "paints" as Mood,
		/** How it tells when each word was said. */
		wordsAre: "beside the text" as "beside the text" | "in sentences",
		/** So many of the next questions how far a film is get no answer. */
		lostAnswers: 0,
		wishes,
		films,
		stop,
	};
	const made = new Map<string, Buffer>();

	async function answer(request: IncomingMessage): Promise<Answer> {
		const { url = "", method, headers } = request;
		const file = made.get(url);
		if (file) return [200, file];
		if (headers.authorization !== `Bearer ${key}`)
			return no(401, "invalid_api_key");
		const form = method === "POST" ? await formIn(request) : undefined;
		if (url.startsWith("/v1/videos")) {
			const isLost = !form && service.lostAnswers-- > 0;
			if (isLost || service.mood === "hangs up") return "nothing";
			return films.answer(url, form, service.mood === "refuses");
		}
		if (form && url === "/v1/audio/transcriptions") return hear(form);
		if (form && url === "/v1/images/edits") return paintFor(form);
		return no(404, "not_found");
	}

	async function hear(form: FormData): Promise<Answer> {
		const sound = form.get("file");
		if (!(sound instanceof File)) return no(400, "missing_file");
		const wav = Buffer.from(await sound.bytes());
		return [200, transcribe(wav, service.wordsAre === "in sentences")];
	}

	async function paintFor(form: FormData): Promise<Answer> {
		const [image, other] = [
			...form.getAll("image"),
			...form.getAll("image[]"),
		].filter((file) => file instanceof File);
		const mask = form.get("mask");
		if (!image || !form.get("prompt"))
			return no(400, "missing_required_parameter");
		wishes.push({
			prompt: String(form.get("prompt")),
			model: form.get("model") as string | null,
			size: form.get("size") as string | null,
			hasMask: mask instanceof File,
		});
		const { mood } = service;
		if (mood === "hangs up") return "nothing";
		if (mood === "refuses") return no(400, "moderation_blocked");
		if (mood === "is busy") return no(429, "rate_limit_exceeded");
		if (mood === "breaks pictures")
			return [200, { data: [{ b64_json: "Tm8gcGljdHVyZQ==" }] }];
		const picture = await paint(
			image,
			mask instanceof File ? mask : undefined,
			other,
		);
		if (mood === "paints") {
			const data = { b64_json: picture.toString("base64") };
			const count = Number(form.get("n") ?? 1);
			return [200, { data: Array.from({ length: count }, () => data) }];
		}
		const path = `/made/${made.size}.png`;
		made.set(path, picture);
		return [200, { data: [{ url: service.settings.address + path }] }];
	}

	const server = createServer(async (request, response) => {
		const said = await answer(request).catch((error): Answer => {
			// Tests kill servers while they still send.
			if (request.errored) return "nothing";
			throw error;
		});
		if (said === "nothing") return request.socket.destroy();
		const [status, body] = said;
		if (Buffer.isBuffer(body)) return response.end(body);
		response
			.writeHead(status, {
				"content-type": "application/json",
				...(status === 429 && { "retry-after": "0.01" }),
			})
			.end(JSON.stringify(body));
	});
	async function stop() {
		server.closeAllConnections();
		await new Promise((closed) => server.close(closed));
	}
	await new Promise<void>((done) => server.listen(0, "127.0.0.1", done));
	const { port } = server.address() as AddressInfo;
	service.settings.address = `http://127.0.0.1:${port}`;
	return service;
}

async function formIn(request: IncomingMessage): Promise<FormData> {
	const parts: Buffer[] = [];
	for await (const part of request) parts.push(part);
	const type = request.headers["content-type"] ?? "";
	return new Response(Buffer.concat(parts), {
		headers: { "content-type": type },
	}).formData();
}

async function paint(image: File, mask?: File, other?: File): Promise<Buffer> {
	const folder = await mkdtemp(join(tmpdir(), "klipora-painter-"));
	const at = (name: string) => join(folder, name);
	try {
		await writeFile(at("image.png"), await image.bytes());
		if (mask) await writeFile(at("mask.png"), await mask.bytes());
		if (other) await writeFile(at("other.png"), await other.bytes());
		const paintNew = other
			? "[2][a]scale2ref[like][a2];[a2]nullsink;[like]format=rgba[new]"
			: "[a]negate,format=rgba[new]";
		// Fails, as a real one does, when the two are not of one size.
		const filter = mask
			? `[0]format=rgb24,split[a][b];${paintNew};[b]eq=brightness=-0.04,format=rgba[old];
				[1]format=rgba,alphaextract[kept];[old][kept]alphamerge[over];[new][over]overlay,scale=iw/2:-1`
			: "[0]format=rgb24,negate,scale=iw/2:-1";
		await run("ffmpeg", [
			...["-v", "error", "-i", at("image.png")],
			...(mask ? ["-i", at("mask.png")] : []),
			...(other ? ["-i", at("other.png")] : []),
			...["-filter_complex", filter, "-frames:v", "1", at("made.png")],
		]);
		return await readFile(at("made.png"));
	} finally {
		await rm(folder, { recursive: true });
	}
}
