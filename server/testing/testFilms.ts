import { execFile } from "node:child_process";
import { mkdtemp, readFile, rm, writeFile } from "node:fs/promises";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { promisify } from "node:util";

const run = promisify(execFile);

interface Job {
	id: string;
	model: FormDataEntryValue | null;
	status: "queued" | "in_progress" | "completed" | "failed";
	progress: number;
	error: { code: string; message: string } | null;
}

/** How such services refuse something. */
export const no = (status: number, code: string) =>
	[status, { error: { code, message: `No: ${code}` } }] as const;

/**
 * The part of a service that films anew: in negative colours, and as such models do without
 * sound, smaller, at another rate, and in whole seconds.
 */
export class TestFilms {
	readonly #jobs = new Map<string, { job: Job; film: Promise<Buffer> }>();
	/** How often somebody has asked how far a film is. */
	lookedUp = 0;
	/** How long the latest one was to be. */
	seconds = 0;
	/** What that is to be made of. */
	given = new File([], "");
	/** It goes on working on all of them. */
	isSlow = false;

	/** So many films were asked for. */
	get begun(): number {
		return this.#jobs.size;
	}

	/** What it says to a request; a film comes as its bytes. */
	async answer(
		path: string,
		form: FormData | undefined,
		refuses: boolean,
	): Promise<readonly [status: number, body: object]> {
		if (form) {
			const film = form.get("input_reference");
			const seconds = Number(form.get("seconds"));
			if (!(film instanceof File) || !form.get("prompt") || !(seconds > 0))
				return no(400, "missing_required_parameter");
			this.seconds = seconds;
			this.given = film;
			const id = `video_${this.#jobs.size}`;
			const model = form.get("model");
			const job: Job = {
				id,
				model,
				status: "queued",
				progress: 0,
				error: null,
			};
			this.#jobs.set(id, { job, film: filmAnew(film, seconds) });
			return [200, { ...job }];
		}
		const [, id = "", content] =
			/^\/v1\/videos\/([^/]+)(\/content)?$/.exec(path) ?? [];
		this.lookedUp++;
		const { job, film } = this.#jobs.get(id) ?? {};
		if (!job || !film) return no(404, "not_found");
		if (content)
			return job.status === "completed"
				? [200, await film]
				: no(409, "not_ready");
		if (this.isSlow) job.status = "in_progress";
		else if (refuses) {
			job.status = "failed";
			job.error = { code: "moderation_blocked", message: "Not this one" };
		} else if (job.status === "queued") job.status = "in_progress";
		else if (job.progress < 50) job.progress = 50;
		else job.status = "completed";
		return [200, { ...job }];
	}
}

async function filmAnew(film: File, seconds: number): Promise<Buffer> {
	const folder = await mkdtemp(join(tmpdir(), "klipora-filmer-"));
	const at = (name: string) => join(folder, name);
	try {
		await writeFile(at("film.mp4"), await film.bytes());
		await run("ffmpeg", [
			...["-v", "error", "-i", at("film.mp4"), "-an", "-t", String(seconds)],
			"-vf",
			"negate,tpad=stop=-1:stop_mode=clone,fps=16,scale=trunc(iw/4)*2:trunc(ih/4)*2",
			at("made.mp4"),
		]);
		return await readFile(at("made.mp4"));
	} finally {
		await rm(folder, { recursive: true });
	}
}
