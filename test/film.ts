import { execFileSync } from "node:child_process";
import { fileURLToPath } from "node:url";

/** Three seconds: one of red, of green and of blue, with a quiet tone of 440 Hz. */
export const film = fileURLToPath(new URL("threeColours.mp4", import.meta.url));

/** One that browsers can't play. */
export const oldFilm = fileURLToPath(new URL("oldVideo.avi", import.meta.url));

/** Of which the test's service for speech understands five words, half a second from one to the next. */
const speech =
	"aevalsrc='0.5*(random(0)*2-1)*lt(mod(t,0.5),0.2)*between(t,0.4,2.9)':d=3:s=48000";

/** The first film, or its first seconds, where somebody speaks. */
export const spokenFilm = (name = "speech.mp4", seconds = 3) => ({
	name,
	mimeType: "video/mp4",
	buffer: execFileSync("ffmpeg", [
		...["-v", "error", "-i", film, "-f", "lavfi", "-i", speech],
		...["-map", "0:v", "-map", "1:a", "-c:v", "copy", "-c:a", "aac"],
		...[
			"-t",
			String(seconds),
			"-f",
			"mp4",
			"-movflags",
			"frag_keyframe+empty_moov",
			"-",
		],
	]),
});

/** Sharper than what people without a plan may save. */
export const sharpFilm = () => ({
	name: "sharp.mp4",
	mimeType: "video/mp4",
	buffer: execFileSync("ffmpeg", [
		...["-v", "error", "-f", "lavfi", "-i", "testsrc2=s=1280x720:d=1"],
		...["-pix_fmt", "yuv420p", "-preset", "ultrafast"],
		...["-f", "mp4", "-movflags", "frag_keyframe+empty_moov", "-"],
	]),
});
