import type { Bench } from "./bench.ts";
import { benchEngine, openFilm } from "./engine.ts";
import { median } from "./median.ts";

// From a seek to its picture, against a plain video element with the same file.

const seconds = 60;
const seeks = 40;

/** As phones film, and as programs save: key frames every second, or every eighth. */
const videos = {
	phone: "-g 30 -bf 0",
	longGaps: "-g 250",
};

async function time(step: () => Promise<unknown>): Promise<number> {
	const began = performance.now();
	await step();
	return performance.now() - began;
}

/** The same scattered times in every run. */
function scatteredTimes(): number[] {
	return Array.from(
		{ length: seeks },
		(_, index) => ((index * 0.618034) % 1) * (seconds - 1),
	);
}

function seekElement(element: HTMLVideoElement, to: number): Promise<unknown> {
	element.currentTime = to;
	return new Promise((resolve) => {
		element.onseeked = resolve;
	});
}

export default async function (bench: Bench) {
	let open = new File([], "");
	const engine = await benchEngine(async () => open);
	for (const [name, options] of Object.entries(videos)) {
		await bench.ffmpeg(
			`-f lavfi -i testsrc2=d=${seconds}:s=1280x720:r=30 -c:v libx264 -preset veryfast ${options} -b:v 4M -pix_fmt yuv420p ${name}.mp4`,
		);
		open = new File(
			[await (await fetch(bench.url(`${name}.mp4`))).blob()],
			"video.mp4",
		);
		await openFilm(engine, name, seconds);
		const element = document.createElement("video");
		element.src = URL.createObjectURL(open);
		element.muted = true;
		element.style.width = "100%";
		document.body.append(element);
		await new Promise((resolve) => {
			element.oncanplay = resolve;
		});

		const ours: number[] = [];
		const plain: number[] = [];
		const times = scatteredTimes();
		// In turns, because the machine's speed drifts; not one by one, because the
		// element goes on decoding for a while after each seek.
		while (times.length) {
			const next = times.splice(0, 10);
			for (const to of next)
				ours.push(await time(() => engine.compositorSeek(to)));
			for (const to of next)
				plain.push(await time(() => seekElement(element, to)));
			await new Promise((resolve) => setTimeout(resolve, 500));
		}
		element.remove();
		bench.report(`seek.${name}`, median(ours), "ms");
		bench.report(
			`seek.${name}AgainstVideoElement`,
			median(ours) / median(plain),
			"×",
		);
	}
}
