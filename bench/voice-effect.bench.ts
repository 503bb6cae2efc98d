import {
	deleteLocalFile,
	loadLocalFiles,
	writeLocalFile,
} from "../src/platform/files/localFiles.ts";
import { newTimelineItem } from "../src/project/timelineItem.ts";
import type { Bench } from "./bench.ts";

// From the choice of a voice effect to the first second that can be heard.

export default async function (bench: Bench) {
	const clips = { tenSeconds: 10, tenMinutes: 600 };
	await loadLocalFiles();
	const { VoiceEffects, heardSound } = await import(
		"../src/editor/video/media/voiceEffects.ts"
	);
	const folder = "projects/bench/";
	const effects = new VoiceEffects(folder, () => {});
	const best: Record<string, number> = {};
	for (const [name, seconds] of Object.entries(clips)) {
		await bench.ffmpeg(
			`-f lavfi -i anoisesrc=d=${seconds}:c=pink:r=44100:a=0.3 -ac 1 -b:a 96k ${name}.m4a`,
		);
		const audioFilePath = `${folder}proc/audio/${name}.m4a`;
		await writeLocalFile(
			audioFilePath,
			await (await fetch(bench.url(`${name}.m4a`))).blob(),
		);
	}
	// In turns, because the speed of a machine drifts; the first one loads FFmpeg.
	for (let run = 0; run < 6; run++)
		for (const [name, seconds] of Object.entries(clips)) {
			const sound = newTimelineItem({
				clipId: "audio_0",
				label: "",
				fps: 0,
				startSec: 0,
				durationSec: seconds,
				audioFilter: "robot",
				audioFilePath: `${folder}proc/audio/${name}.m4a`,
			});
			const began = performance.now();
			effects.follow([sound]);
			await effects.whenHeard(sound);
			const took = performance.now() - began;
			const { path } = heardSound(sound, folder);
			effects.follow([]);
			if (!path.startsWith("tmp/")) await deleteLocalFile(path);
			if (run > 0) best[name] = Math.min(took, best[name] ?? took);
		}
	const { tenSeconds = 0, tenMinutes = 0 } = best;
	bench.report("voice-effect", tenMinutes, "ms");
	bench.report(
		"voice-effect.tenMinutesAgainstTenSeconds",
		tenMinutes / tenSeconds,
		"×",
	);
}
