// Films one scene in every style, for the page that offers them: `node content/styles/makeLoops.mjs
// [pencil …]`. Needs Debian's package tools and its network.
import { execFileSync } from "node:child_process";
import { mkdirSync, rmSync, writeFileSync } from "node:fs";
import { join } from "node:path";
import { openStudio } from "../previews/studio.mjs";
import { drawn } from "./styles.mjs";

const folder =
	"content/shipped/packages/gui_editor_video/assets/ai_video_editing";
const wanted = process.argv.slice(2);
mkdirSync(`${folder}/videos`, { recursive: true });

const ffmpeg = (...args) =>
	execFileSync("ffmpeg", ["-y", "-v", "error", ...args]);
/** Two tiles side by side fill a phone, which has two or three pixels for each of ours. */
const small = "fps=24,scale=352:-2:flags=lanczos";

const studio = await openStudio();
const raw = join(folder, "raw.mp4");
for (const id of Object.values(drawn).flatMap(Object.keys)) {
	if (wanted.length && !wanted.includes(id)) continue;
	const film = await studio.page.evaluate(async (id) => {
		const { filmInStyle } = await import("/content/styles/filmInStyle.ts");
		return (await filmInStyle(id)).toBase64();
	}, id);
	writeFileSync(raw, film, "base64");
	const loop = `${folder}/videos/${id}.mp4`;
	ffmpeg(
		...["-i", raw, "-an", "-vf", small, "-pix_fmt", "yuv420p"],
		...["-c:v", "libx264", "-preset", "veryslow", "-crf", "31"],
		...["-maxrate", "420k", "-bufsize", "840k", "-tune", "fastdecode"],
		...["-movflags", "+faststart", loop],
	);
	const poster = `${folder}/${id}.poster.jpg`;
	ffmpeg("-i", loop, "-frames:v", "1", "-q:v", "5", poster);
	console.log(id);
}
rmSync(raw, { force: true });
await studio.close();
