/*
 * Turns what a stage has recorded into a film file. A browser page serves as the drawing board:
 * `draw` runs there once for each frame, cuts the view out of a screenshot, and lays the controls
 * and the finger over it. The JPEGs come back as base64 and go into FFmpeg's standard input in the
 * order of the frames, which alone sets their time.
 */
import { spawn } from "node:child_process";
import { once } from "node:events";
import { picturesPerSecond } from "./stage.mjs";

/** Draws the frames of a stage, and has FFmpeg make them a film. */
export async function writeFilm({ pictures, frames, shape }, browser, file) {
	// `shape` is height by width: 3 / 4 gives 640 × 480. The height is rounded to an even number,
	// which yuv420p needs for its halved colour planes.
	const width = shape > 1 ? 480 : 640;
	const size = { width, height: 2 * Math.round((width * shape) / 2) };
	const page = await browser.newPage();
	// Screenshots come from memory by their index, and any other address gets an empty page, so
	// `draw` can fetch `12.png` without a server.
	await page.route("**/*", (route) => {
		const at = /(\d+)\.png$/.exec(route.request().url())?.[1];
		return at
			? route.fulfill({ contentType: "image/png", body: pictures[at] })
			: route.fulfill({ contentType: "text/html", body: "<!doctype html>" });
	});
	await page.goto("http://stage/");
	const ffmpeg = spawn(
		"ffmpeg",
		[
			...["-y", "-v", "error", "-f", "image2pipe", "-c:v", "mjpeg"],
			...["-framerate", picturesPerSecond, "-i", "-", "-an"],
			...["-vf", "scale=out_range=tv:out_color_matrix=bt709,format=yuv420p"],
			...["-c:v", "libx264", "-preset", "veryslow", "-crf", 27, "-g", 250],
			...["-colorspace", "bt709", "-color_primaries", "bt709"],
			...["-color_trc", "bt709", "-movflags", "+faststart", file],
		].map(String),
		{ stdio: ["pipe", "inherit", "inherit"] },
	);
	for (const frame of frames) {
		const picture = await page.evaluate(draw, { frame, size });
		// Waits when the pipe is full, or the pictures would pile up in memory while FFmpeg
		// encodes.
		if (!ffmpeg.stdin.write(Buffer.from(picture, "base64")))
			await once(ffmpeg.stdin, "drain");
	}
	// FFmpeg finishes the file only once its input has ended, so this has to come before the wait.
	ffmpeg.stdin.end();
	const [code] = await once(ffmpeg, "close");
	if (code) throw new Error(`FFmpeg could not write ${file}`);
	await page.close();
}

/** Runs in the page: one picture of the film, as a JPEG in base64. */
async function draw({ frame, size: { width, height } }) {
	// The function is sent to the page as text, so it can use only its arguments and what the page
	// has.
	const { picture, fading, view, controls, finger } = frame;
	window.opened ??= new Map();
	const open = async (at) => {
		if (!window.opened.has(at)) {
			const answer = await fetch(`${at}.png`);
			window.opened.set(at, await createImageBitmap(await answer.blob()));
			// A Map goes through its entries from the oldest, so a fourth bitmap pushes out the
			// one opened first.
			for (const [other, bitmap] of window.opened)
				if (window.opened.size > 3) {
					bitmap.close();
					window.opened.delete(other);
				}
		}
		return window.opened.get(at);
	};
	const canvas = new OffscreenCanvas(width, height);
	const context = canvas.getContext("2d");
	context.imageSmoothingQuality = "high";

	const show = async (at, view, opacity) => {
		const screen = await open(at);
		// Places are in units of a screen 390 wide; a screenshot of 780 pixels has 2 for each.
		const pixels = screen.width / 390;
		const part = (x, y, wide, high, ...place) =>
			context.drawImage(
				screen,
				...[x, y, wide, high].map((length) => length * pixels),
				...place,
			);
		context.save();
		context.globalAlpha = opacity;
		const high = (view.width * height) / width;
		part(view.x, view.y, view.width, high, 0, 0, width, height);
		context.restore();
		if (!controls.shown) return;
		context.save();
		context.globalAlpha = opacity;
		const { left, top, wide, tall } = strip();
		context.beginPath();
		context.roundRect(left, top, wide, tall, 24);
		context.shadowColor = "#000000aa";
		context.shadowBlur = 24;
		context.fillStyle = "#222222";
		context.fill();
		context.clip();
		context.shadowColor = "transparent";
		const { x, y } = controls;
		part(x, y, controls.width, controls.height, left, top, wide, tall);
		context.restore();
	};
	/** Where the controls lie in the film. */
	const strip = () => {
		const wide = width - 32;
		const tall = (wide * controls.height) / controls.width;
		// With `shown` at 0 the strip starts 24 pixels below the film's edge, as far as its shadow
		// is blurred.
		const hidden = (1 - controls.shown) * (tall + 40);
		return { left: 16, top: height - 16 - tall + hidden, wide, tall };
	};
	// The old picture stays opaque beneath the new one, so nothing dark shines through halfway.
	if (fading) await show(fading.before, fading.view, 1);
	await show(picture, view, fading?.share ?? 1);

	if (finger.shown) {
		const isOnControls =
			controls.shown &&
			finger.y >= controls.y &&
			finger.y <= controls.y + controls.height;
		// Over the controls the finger follows the strip's place and scale, not the photo's: 608 /
		// 364 instead of 640 / 390, for instance.
		const { left, top, wide } = isOnControls ? strip() : { left: 0, top: 0 };
		const scale = isOnControls ? wide / controls.width : width / view.width;
		const corner = isOnControls ? controls : view;
		const x = left + (finger.x - corner.x) * scale;
		const y = top + (finger.y - corner.y) * scale;
		context.globalAlpha = finger.shown;
		context.beginPath();
		// An angle of 7 is more than 2π, so the circle closes.
		context.arc(x, y, 36 - 7 * finger.pressed, 0, 7);
		context.shadowColor = "#00000080";
		context.shadowBlur = 14;
		context.fillStyle = `rgb(255 255 255 / ${0.45 + 0.3 * finger.pressed})`;
		context.fill();
		context.shadowColor = "transparent";
		context.lineWidth = 3;
		context.strokeStyle = "#ffffff";
		context.stroke();
	}
	const blob = await canvas.convertToBlob({
		type: "image/jpeg",
		quality: 0.95,
	});
	const bytes = new Uint8Array(await blob.arrayBuffer());
	let text = "";
	// In pieces, since a whole picture would be too many arguments for one call.
	for (let at = 0; at < bytes.length; at += 8192)
		text += String.fromCharCode(...bytes.subarray(at, at + 8192));
	return btoa(text);
}
