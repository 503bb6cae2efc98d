// Makes the templates that come with the app, with Klipora itself, and fills them with free
// photographs for their previews, or for those that are named:
// `node content/templates/makeTemplates.mjs [name …]`.
// Needs Debian's package tools and its network.
import { execFileSync } from "node:child_process";
import { existsSync, mkdirSync, rmSync, writeFileSync } from "node:fs";
import { dirname, join } from "node:path";
import { unpackDebianPackages } from "../debianPackages.mjs";
import { openEnginePage } from "../enginePage.mjs";
import { debianPackages, photos } from "./photos.mjs";

/**
 * Found from the place of this script, so it may be started from any directory.
 */
const shipped = join(import.meta.dirname, "../shipped");
const previewWidth = 360;
/** Of its pictures; the sound takes 100 KB more. */
const mostPreviewBits = 4_000_000;

/**
 * The page draws the films, and its server also loads the TypeScript modules for this script,
 * which share their code with the page.
 */
const { page, server, close } = await openEnginePage();
const { templates } = await server.ssrLoadModule(
	"/content/templates/templates.ts",
);
const { composeTemplate, folderOf, paperFile, shotOf, songOf } =
	await server.ssrLoadModule("/content/templates/composeTemplate.ts");
const { papers, printShape } = await server.ssrLoadModule(
	"/content/templates/script.ts",
);
const { templateFacts } = await server.ssrLoadModule(
	"/protocol/templates/templates.ts",
);

/**
 * Names limit only the previews. Papers, templates and the catalog are seen to in every run.
 */
const wanted = process.argv.slice(2);
const chosen = templates.filter(
	({ name }) => !wanted.length || wanted.includes(name),
);
// White is no paper that a shot can name, but prints need it for their edge, so it is added here.
for (const [name, colour] of Object.entries({ white: "#ffffff", ...papers }))
	writePaper(name, colour);
for (const template of templates) writeTemplate(template);
if (chosen.length) {
	const folder = unpackDebianPackages(debianPackages);
	// The page asks for photos by name and size, and they are cut when asked for. The size is part
	// of the query, as in `/photos/cat.jpg?size=1080x1920`.
	await page.route(/\/photos\/\w+\.jpg\?/, (route) => {
		const { pathname, searchParams } = new URL(route.request().url());
		const [name] = pathname.split("/").at(-1).split(".");
		const size = searchParams.get("size").split("x").map(Number);
		return route.fulfill({ path: cutPhoto(folder, name, size) });
	});
	for (const template of chosen) {
		// Each film starts in a fresh page, without what the last one left in memory.
		await page.reload();
		await writePreview(page, template);
	}
	// The cut photos lie in this folder too, so it goes only after the last preview.
	rmSync(folder, { recursive: true });
}
writeCatalog();
await close();

/** A square of paper, with a little of its grain. */
function writePaper(name, colour) {
	const path = join(shipped, paperFile(name));
	// What was shipped stays as it is.
	if (existsSync(path)) return;
	mkdirSync(dirname(path), { recursive: true });
	// The fixed seed makes the noise repeatable, and the 32 colours keep the file small.
	execFileSync("convert", [
		...["-size", "540x540", `xc:${colour}`],
		...["-seed", "7", "-attenuate", "0.12", "+noise", "Gaussian"],
		...["-colors", "32", path],
	]);
}

function pathOf(script, file) {
	return join(shipped, folderOf(script), file);
}

/** The template with its part of the song. */
function writeTemplate(script) {
	mkdirSync(pathOf(script, ""), { recursive: true });
	const { file, fromSec, lengthSec } = songOf(script);
	// Seeking comes before the input, so the time counts from the start of the song. The extra 0.1
	// s keeps the sound from ending before the film does.
	ffmpeg([
		...["-ss", `${fromSec}`, "-i", join(shipped, file)],
		...["-t", `${lengthSec + 0.1}`, "-b:a", "112k", "-map_metadata", "-1"],
		pathOf(script, `${script.song[0]}.m4a`),
	]);
	writeFileSync(
		pathOf(script, "template.json"),
		`${JSON.stringify(modelOf(script))}\n`,
	);
}

/**
 * Has the shape of a template from the server, with no author and no likes. The canvas size and
 * the duration that `writeCatalog` reads come from `templateFacts`.
 */
function modelOf(script) {
	const snapshot = composeTemplate(script);
	return {
		...{ id: script.id, name: script.name, description: "" },
		...{ authorUserId: null, status: "approved" },
		...templateFacts(snapshot),
		...{ likeCount: 0, isLikedByMe: false, isSavedByMe: false },
		previewR2Url: `${folderOf(script)}/preview.mp4`,
		thumbnailR2Url: `${folderOf(script)}/thumbnail.jpg`,
		snapshot,
	};
}

/** What it looks like, and one picture of it. */
async function writePreview(page, script) {
	const { canvasWidth, canvasHeight } = composeTemplate(script);
	// A portrait canvas of 1080 × 1350 at a width of 540 would be 675 high, and becomes 676.
	const heightFor = (width) => even((width * canvasHeight) / canvasWidth);
	// Filmed half again as large as the preview, 540 wide instead of 360, and scaled down
	// afterwards for finer edges.
	const picture = {
		width: previewWidth * 1.5,
		height: heightFor(previewWidth * 1.5),
		fps: 24,
	};
	const photoUrl = (name, width, height) =>
		`/photos/${name}.jpg?size=${width}x${Math.round(height)}`;
	// `filmTemplate` hands photos out by position, so this list has to keep the order of the
	// slots: first the shots, then the insets. Papers are left out because they are no slots; one
	// left in would shift every photo after it.
	const filled = [
		...script.shots
			.map((shot) => shotOf(shot).photo)
			.filter((name) => !(name in papers))
			.map((name) => photoUrl(name, canvasWidth, canvasHeight)),
		...(script.insets ?? []).map(({ photo, shape = printShape }) =>
			photoUrl(photo, 700, 700 / shape),
		),
	];
	// The function runs in the browser and sees nothing of this module, so all it needs is passed
	// as arguments. The film comes back as base64 text because the result has to be serialized.
	const film = await page.evaluate(
		async ([template, photos, picture]) => {
			const { filmTemplate } = await import(
				"/content/templates/filmTemplate.ts"
			);
			return (await filmTemplate(template, photos, picture)).toBase64();
		},
		[modelOf(script), filled, picture],
	);
	const whole = pathOf(script, "whole.mp4");
	writeFileSync(whole, film, "base64");
	const scaled = `scale=${previewWidth}:${heightFor(previewWidth)}:flags=lanczos`;
	const { beatSec, lengthSec } = songOf(script);
	// Spreads the allowance over the film: 20 s may use 200,000 bits a second. It is only a
	// ceiling; below it `-crf` decides the quality.
	const bitrate = Math.round(mostPreviewBits / lengthSec);
	ffmpeg([
		...["-i", whole, "-vf", `${scaled},format=yuv420p`],
		...["-c:v", "libx264", "-preset", "veryslow", "-crf", "27"],
		...["-maxrate", `${bitrate}`, "-bufsize", `${bitrate}`],
		...["-c:a", "aac", "-b:a", "64k", "-movflags", "+faststart"],
		pathOf(script, "preview.mp4"),
	]);
	// Taken from the large film, at the beat that the script names: beat 8 at 0.5 s a beat is 4 s
	// in.
	ffmpeg([
		...[
			"-ss",
			`${script.cover * beatSec}`,
			"-i",
			whole,
			"-frames:v",
			"1",
			"-q:v",
			"4",
		],
		...["-vf", scaled, pathOf(script, "thumbnail.jpg")],
	]);
	rmSync(whole);
	console.log(script.name);
}

/**
 * The 4:2:0 colour of the preview needs even sides, as it stores one colour sample for two pixels
 * each way.
 */
function even(pixels) {
	return 2 * Math.round(pixels / 2);
}

function ffmpeg(options) {
	execFileSync("ffmpeg", ["-v", "error", "-y", ...options]);
}

/** The part of a photo that is worth looking at, in the shape of a canvas. */
function cutPhoto(folder, name, [width, height]) {
	const { file, at } = photos[name];
	// An empty `at` means the middle, as large as the photo allows.
	const [x = 0.5, y = 0.5, zoom = 1] = at;
	// The size is part of the name, so one photo can be cut for a shot and for an inset without a
	// clash.
	const path = join(folder, `${name}.${width}x${height}.jpg`);
	const [whole, high] = execFileSync("identify", [
		...["-format", "%w %h ", `${join(folder, file)}[0]`],
	])
		.toString()
		.split(" ")
		.map(Number);
	// Pixels of the photo for one pixel of the result; the smaller ratio keeps the cut inside the
	// photo. A photo of 1000 × 1000 for 500 × 1000 gives min(2, 1) = 1 and a cut of 500 × 1000, or
	// 250 × 500 at a zoom of 2.
	const scale = Math.min(whole / width, high / height) / zoom;
	const cut = [width * scale, height * scale].map(Math.floor);
	// The cut is centred on the point, then pushed back inside. In that photo, a cut 500 wide
	// around x = 0.2 would start at -50 and starts at 0; around 0.9 it would start at 650 and
	// starts at 500.
	const [left, top] = [
		Math.min(Math.max(0, x * whole - cut[0] / 2), whole - cut[0]),
		Math.min(Math.max(0, y * high - cut[1] / 2), high - cut[1]),
	].map(Math.floor);
	// Rounding down can change the shape of the cut by a fraction, so `!` forces the exact size.
	execFileSync("convert", [
		...[`${join(folder, file)}[0]`, "-auto-orient"],
		...["-crop", `${cut.join("x")}+${left}+${top}`, "+repage"],
		...["-resize", `${width}x${height}!`, "-quality", "95", path],
	]);
	return path;
}

/** The list of them, like those of all that can be chosen. */
function writeCatalog() {
	const data = {};
	const earlier = {};
	for (const script of templates) {
		const { canvasWidth, canvasHeight, totalDurationSec } = modelOf(script);
		// Retired templates stay in the catalog, in a section of their own, so those who kept one
		// can still find its files.
		const list = script.isRetired ? earlier : data;
		list[`${folderOf(script)}/preview.mp4`] = {
			name: { en: script.name },
			attachments: [`${folderOf(script)}/template.json`],
			aspectRatio: canvasWidth / canvasHeight,
			defaultDurationSec: Math.round(totalDurationSec * 10) / 10,
		};
	}
	const catalog = {
		updatedAt: "2026-12-31T00:00:00Z",
		All: { metadata: {}, data },
		Earlier: { metadata: {}, data: earlier },
	};
	writeFileSync(
		join(shipped, "assets/templates/config.json"),
		`${JSON.stringify(catalog, null, "\t")}\n`,
	);
}
