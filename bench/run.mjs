// Runs `bench/*.bench.ts` in headless Chromium; bench.ts tells how to write one.
// A `*.bench.mjs` runs in Node and gets the browser, to measure the built app.
import { execFile } from "node:child_process";
import { createReadStream, createWriteStream } from "node:fs";
import { mkdir, mkdtemp, readdir, readFile, rm, stat } from "node:fs/promises";
import { tmpdir } from "node:os";
import { basename, join } from "node:path";
import { pipeline } from "node:stream/promises";
import { chromium } from "playwright";
import { createServer } from "vite";
import { findChromium } from "../scripts/chromium.mjs";
import { root } from "../scripts/install.mjs";
import { knowTour } from "../test/knownApp.mjs";

/**
 * Each argument is the beginning of a file name, so `se` takes seek.bench.ts and server.bench.mjs
 * alike. Without arguments, every measurement runs.
 */
const wanted = process.argv.slice(2);
const all = (await readdir(join(root, "bench"))).filter((name) =>
	/\.bench\.(ts|mjs)$/.test(name),
);
const names = all
	.filter((name) => !wanted.length || wanted.some((w) => name.startsWith(w)))
	.sort();

if (!names.length) {
	const known = all.map((name) => name.split(".")[0]).join(", ");
	console.error(`No measurement is called that. There are: ${known}`);
	process.exit(1);
}

/**
 * Holds the measured files and the browser's profile. Its random name also stands in the browser's
 * command line, by which browserMemory tells this browser from others on the machine.
 */
const folder = await mkdtemp(join(tmpdir(), "klipora-bench-"));
const files = join(folder, "files");
let failed = false;

/** Serves the run's folder under /bench-files/ and an empty page to measure in. */
const benchPages = {
	name: "bench-pages",
	configureServer(server) {
		server.middlewares.use("/bench-files/", async (request, response) => {
			// The middleware gets the address without its prefix. basename drops any folders, so
			// `/a/b.mp4` becomes `b.mp4` directly in `files`.
			const file = join(files, basename(decodeURIComponent(request.url)));
			try {
				if (request.method === "PUT") {
					await pipeline(request, createWriteStream(file));
					response.end();
					return;
				}
				// Asking for the size comes first, because it throws for a missing file before
				// anything is sent, so the answer can still become a 404.
				response.setHeader("content-length", (await stat(file)).size);
				await pipeline(createReadStream(file), response);
			} catch {
				response.statusCode = 404;
				response.end();
			}
		});
		server.middlewares.use("/bench-page", (_request, response) => {
			response.setHeader("content-type", "text/html");
			response.end("<!doctype html><title>Measuring</title><body></body>");
		});
	},
};

const number = new Intl.NumberFormat("en", {
	maximumSignificantDigits: 4,
	useGrouping: false,
});

/** What is more than `most` has failed. */
function report(name, value, unit, most = Infinity) {
	console.log(`${name} ${number.format(value)} ${unit}`);
	// The unrounded value counts, and the limit itself passes: with `most` 5, 5 is fine and 5.001
	// fails, though it prints as 5.001 at most.
	if (value > most) tellFailure(name, { message: `at most ${most} ${unit}` });
}

function ffmpeg(args) {
	// A string is split at white space, so arguments that contain spaces themselves have to come
	// as an array.
	const list = typeof args === "string" ? args.split(/\s+/) : args;
	const began = performance.now();
	return new Promise((resolve, reject) => {
		execFile(
			"ffmpeg",
			["-y", "-v", "error", ...list],
			{ cwd: files },
			(error) => {
				// Resolves with the milliseconds that ffmpeg took, the start of its process
				// included. It works in `files`, so what it writes can be fetched under
				// /bench-files/ by its bare name.
				if (error) reject(error);
				else resolve(performance.now() - began);
			},
		);
	});
}

/**
 * Only notes the failure, so that the remaining measurements still run; the exit code tells of it
 * at the end.
 */
function tellFailure(name, { message }) {
	console.error(`${name} failed: ${message}`);
	failed = true;
}

/** What the browser's processes hold in memory of their own, in MB. */
async function browserMemory() {
	const processes = new Map();
	for (const id of await readdir("/proc")) {
		const read = (name) => readFile(`/proc/${id}/${name}`, "utf8");
		const files = Promise.all([read("status"), read("cmdline")]);
		// Entries of /proc that are no processes, and processes that have ended since the listing,
		// cannot be read and are skipped.
		const [status, command] = (await files.catch(() => undefined)) ?? [];
		if (status === undefined) continue;
		// Reads a number from a line such as `RssAnon:   2048 kB`, which gives 2048, and 0 where
		// the line is missing.
		const field = (name) =>
			Number(new RegExp(`^${name}:\\s+(\\d+)`, "m").exec(status)?.[1] ?? 0);
		processes.set(Number(id), {
			parent: field("PPid"),
			megabytes: (field("RssAnon") + field("RssShmem")) / 1024,
			isBrowser:
				command.includes(folder) && command.includes("--user-data-dir"),
		});
	}
	// Climbs from parent to parent until it meets the browser's main process. It ends without one
	// when a parent is not in the map, as with number 0.
	const belongs = (process) =>
		process && (process.isBrowser || belongs(processes.get(process.parent)));
	return [...processes.values()]
		.filter(belongs)
		.reduce((sum, { megabytes }) => sum + megabytes, 0);
}

/**
 * Port 0 takes any free port, which is read after listening. Without watching and hot updates, no
 * changed file reloads a page in the middle of a measurement.
 */
const server = await createServer({
	root,
	logLevel: "error",
	plugins: [benchPages],
	cacheDir: join(root, ".cache", "vite-bench"),
	server: { port: 0, hmr: false, watch: null },
});
/**
 * Declared outside of `try`, so that `finally` can close it, or pass over it if the launch failed.
 */
let browser;
try {
	await mkdir(files);
	await server.listen();
	const address = `http://localhost:${server.httpServer.address().port}`;
	// A profile on the disk: private windows keep their files in memory.
	browser = await chromium.launchPersistentContext(join(folder, "profile"), {
		executablePath: findChromium(),
		viewport: { width: 390, height: 844 },
		hasTouch: true,
		args: [
			"--autoplay-policy=no-user-gesture-required",
			// As on phones; for its sake, lists would be drawn anew with each step.
			"--disable-lcd-text",
		],
	});
	await knowTour(browser);
	await browser.exposeFunction("benchFfmpeg", ffmpeg);
	await browser.exposeFunction("benchMemory", browserMemory);
	await browser.exposeFunction("benchReport", report);
	for (const name of names) {
		if (name.endsWith(".mjs")) {
			// Like the tests: Node alone does not read all of the server's files.
			const { default: measure } = await server.ssrLoadModule(`/bench/${name}`);
			await measure({ browser, folder, report }).catch((error) =>
				tellFailure(name, error),
			);
			continue;
		}
		const page = await browser.newPage();
		// Errors thrown outside of the measurement's own promise are printed but don't make the
		// run fail.
		page.on("pageerror", (error) => console.error(`${name}: ${error.message}`));
		await page.goto(`${address}/bench-page`);
		try {
			// This function is sent to the page as text, so it can use nothing from this file but
			// its argument. The import goes through Vite, which turns TypeScript into what the
			// browser can run.
			await page.evaluate(async (module) => {
				const measure = (await import(module)).default;
				await measure({
					report: window.benchReport,
					ffmpeg: window.benchFfmpeg,
					memory: window.benchMemory,
					url: (name) => `/bench-files/${encodeURIComponent(name)}`,
					save: async (name, data) => {
						const url = `/bench-files/${encodeURIComponent(name)}`;
						const answer = await fetch(url, { method: "PUT", body: data });
						if (!answer.ok) throw new Error(`Could not save ${name}`);
					},
				});
			}, `/bench/${name}`);
		} catch (error) {
			tellFailure(name, error);
		}
		await page.close();
	}
} finally {
	// The browser goes first, since it uses both the server and its profile in the folder that is
	// removed last.
	await browser?.close();
	await server.close();
	await rm(folder, { recursive: true, force: true });
}
process.exit(failed ? 1 : 0);
