import { expect, test } from "vitest";
import { SoundReader, soundRate } from "../../engine/audio/soundReader.ts";
import { openMedia } from "../../engine/media/openMedia.ts";

const second = soundRate;
const piece = soundRate / 100;

/** How loud each hundredth of a second is. */
const levels = (samples: Float32Array): number[] =>
	Array.from({ length: samples.length / piece }, (_, index) => {
		const part = samples.subarray(index * piece, (index + 1) * piece);
		return Math.sqrt(part.reduce((sum, value) => sum + value ** 2, 0) / piece);
	});

test.each(["rain2", "stream2", "fire", "wind2"])(
	"%s goes on without a hole when it begins again",
	async (name) => {
		const file = await fetch(`/assets/music/${name}.m4a`);
		const media = await openMedia(await file.blob());
		const sound = new SoundReader(media);
		const endSec = media.info.duration as number;
		const [last] = await sound.read(endSec * second - second, second);
		const [first] = await sound.read(0, second);
		sound.close();
		media.close();
		const around = [...levels(last), ...levels(first)];
		const usual = around.toSorted((a, b) => a - b)[100] as number;
		expect(Math.min(...around.slice(90, 110))).toBeGreaterThan(usual / 2.5);
	},
);
