import portrait from "../engine/models/fixtures/astronaut.jpg?url";
import { createVideoProject } from "../src/editor/video/session/createVideoProject.ts";
import { EditorSession } from "../src/editor/video/session/editorSession.ts";
import { CompositorController } from "../src/native/compositorController.ts";
import {
	engineFiles,
	loadLocalFiles,
} from "../src/platform/files/localFiles.ts";
import { setProcessingPixelBudget } from "../src/project/clips/videoInfo.ts";
import type { Bench } from "./bench.ts";
import { median } from "./median.ts";

// Saving a film in which two faces are blurred, against saving it as it is; and how long
// it takes before, beside the editing, to follow the faces.

const rounds = 3;
const seconds = 60;

/** Two people walk about in front of something that moves. */
const film = [
	..."-f lavfi -i testsrc2=s=1280x720:r=30,eq=saturation=0.3:brightness=-0.2".split(
		" ",
	),
	..."-loop 1 -r 30 -i portrait.jpg -loop 1 -r 30 -i portrait.jpg".split(" "),
	"-filter_complex",
	[
		"[1:v]crop=300:400:80:0[a]",
		"[2:v]crop=300:400:80:0,hflip,scale=200:-2,hue=h=20[b]",
		"[0:v][a]overlay=x='300+250*sin(t)':y='150+60*cos(t*1.7)'[x]",
		"[x][b]overlay=x='950+60*sin(t*0.6)':y=60[v]",
	].join(";"),
	...`-map [v] -t ${seconds} -c:v libx264 -preset veryfast -b:v 6M`.split(" "),
	..."-g 60 -pix_fmt yuv420p faces.mp4".split(" "),
];
/** Where both are in the first picture. */
const faces = [
	{ cx: 0.348, cy: 0.46, w: 0.08, h: 0.15, time: 0 },
	{ cx: 0.82, cy: 0.2, w: 0.05, h: 0.1, time: 0 },
];

export default async function (bench: Bench) {
	await bench.save("portrait.jpg", await (await fetch(portrait)).blob());
	await bench.ffmpeg(film);
	await loadLocalFiles();
	setProcessingPixelBudget(2560 * 1440);
	const engine = new CompositorController(engineFiles);
	await engine.initialize();
	const video = await (await fetch(bench.url("faces.mp4"))).blob();
	const folder = await createVideoProject(
		new File([video], "faces.mp4"),
		engine,
	);
	const session = await EditorSession.open(folder, engine);
	const timed = async (work: () => Promise<unknown>) => {
		const began = performance.now();
		await work();
		return performance.now() - began;
	};
	const save = () =>
		session.exportTimeline({
			resolution: "p720",
			fps: "fps30",
			bitrate: "mbps5",
		});
	const blur = { blurRadius: 50, targetFaces: faces };

	await save();
	await session.applyFaceBlur("clip_0", blur);
	const following = await timed(() => session.filmFaces.whenKnown());
	const plain: number[] = [];
	const blurred: number[] = [];
	for (let round = 0; round < rounds; round++) {
		await session.applyFaceBlur("clip_0", undefined);
		plain.push(await timed(save));
		await session.applyFaceBlur("clip_0", blur);
		blurred.push(await timed(save));
	}
	const ratios = blurred.map((each, round) => each / (plain[round] as number));
	bench.report("face-blur.follow", following, "ms");
	bench.report("face-blur.plain", median(plain), "ms");
	bench.report("face-blur.blurred", median(blurred), "ms");
	bench.report("face-blur", median(ratios), "×");
	await session.close();
}
