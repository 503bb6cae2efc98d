/*
 * Checks the sound mixer against sources whose samples are computed, so that the right result is
 * known for each moment. `source` plays a formula as decoded blocks, `clip` and `music` fill in a
 * project's fields, and `mixed` runs a whole project through a new mixer block by block. The tests
 * then measure the left channel: its level, its pitch, when it starts, or how far it is from the
 * formula. Two go elsewhere: one reads a `SoundReader` directly, and one looks at the mixer's list
 * of problems.
 */
import { AudioSample } from "mediabunny";
import { expect, test } from "vitest";
import type { EdlClip } from "../protocol/edl.ts";
import type { AudioTrack } from "../protocol/stack.ts";
import { SoundMixer } from "./soundMixer.ts";
import type { SoundProject } from "./soundPlan.ts";
import { SoundReader, type SoundSource, soundRate } from "./soundReader.ts";

/** A source of `lengthSec` seconds whose sample at a time is `wave(sec)`. */
function source(
	wave: (sec: number) => number,
	lengthSec = 10,
	sampleRate = soundRate,
): SoundSource {
	return {
		async *sound(fromSec) {
			const size = 1024;
			// Starts at the block that holds `fromSec`, so usually somewhat early: at 44100 Hz,
			// second 1 gives frame 44032, and the reader has to skip 68 samples to be exact.
			let frame = Math.floor((fromSec * sampleRate) / size) * size;
			for (; frame < lengthSec * sampleRate; frame += size) {
				const samples = Float32Array.from({ length: size }, (_, i) =>
					wave((frame + i) / sampleRate),
				);
				yield new AudioSample({
					data: samples,
					format: "f32",
					numberOfChannels: 1,
					sampleRate,
					timestamp: frame / sampleRate,
				});
			}
		},
	};
}

const tone =
	(hertz: number, level = 0.5) =>
	(sec: number) =>
		level * Math.sin(2 * Math.PI * hertz * sec);

function clip(fields: Partial<EdlClip>): EdlClip {
	return {
		clipId: "clip",
		path: "a",
		trimStartSec: 0,
		trimEndSec: 4,
		offsetSec: 0,
		speedFactor: 1,
		audioVolume: 100,
		...fields,
	};
}

function music(fields: Partial<AudioTrack>): AudioTrack {
	return {
		type: "audio",
		trackId: "music",
		startSec: 0,
		endSec: 4,
		contentOffsetSec: 0,
		trimStartSec: 0,
		audioFilePath: "a",
		audioVolume: 100,
		audioFadeInSec: 0,
		audioFadeOutSec: 0,
		...fields,
	} as AudioTrack;
}

async function mixed(
	project: Partial<SoundProject>,
	sources: Record<string, SoundSource>,
	fromSec: number,
	lengthSec: number,
	blockFrames = 4096,
): Promise<Float32Array> {
	// Paths are keys of `sources`; one that is not there fails like a file that cannot be opened.
	const mixer = new SoundMixer(async (path) => {
		if (!sources[path]) throw new Error(`no ${path}`);
		return sources[path];
	});
	// The film lasts 20 seconds unless a test says otherwise, so that its end does not touch what
	// is measured.
	mixer.setProject({
		edl: { clips: [], transitions: [] },
		durationSec: 20,
		tracks: [],
		...project,
	});
	const first = Math.round(fromSec * soundRate);
	const result = new Float32Array(Math.round(lengthSec * soundRate));
	// Blocks follow each other without a gap, as in playback, and the last may be shorter. Only
	// the left channel is kept.
	for (let at = 0; at < result.length; at += blockFrames) {
		const count = Math.min(blockFrames, result.length - at);
		result.set((await mixer.mix(first + at, count))[0], at);
	}
	mixer.close();
	return result;
}

/**
 * The root of the mean square: a steady 0.8 gives 0.8 whatever its sign, a sine with peaks of 0.5
 * about 0.354.
 */
const loudness = (samples: Float32Array) =>
	Math.sqrt(
		samples.reduce((sum, value) => sum + value * value, 0) / samples.length,
	);

/** Rising zero crossings a second. */
function pitch(samples: Float32Array): number {
	let crossings = 0;
	// A sample of exactly zero counts as risen, so a crossing that lands on it is counted once.
	for (let i = 1; i < samples.length; i++)
		if ((samples[i - 1] as number) < 0 && (samples[i] as number) >= 0)
			crossings++;
	return (crossings * soundRate) / samples.length;
}

/** When the sound first gets loud. */
const onset = (samples: Float32Array) =>
	samples.findIndex((value) => Math.abs(value) > 0.1) / soundRate;

test("plays trimmed clips where they stand, at their volume", async () => {
	const edl = {
		clips: [
			clip({ trimStartSec: 1, trimEndSec: 2, audioVolume: 50 }),
			clip({ clipId: "two", path: "b", trimEndSec: 1, offsetSec: 1 }),
		],
		transitions: [],
	};
	// The first clip begins at second 1 of its source, so the sound from 1.5 on is heard at 0.5,
	// and at half volume 0.8 becomes 0.4. The second fills 1 to 2, and after it there is silence.
	const sources = {
		a: source((sec) => (sec >= 1.5 ? 0.8 : 0)),
		b: source(() => -0.25),
	};
	const sound = await mixed({ edl }, sources, 0, 3, 1000);
	const at = (sec: number) => sound[Math.round(sec * soundRate)];
	expect(onset(sound)).toBeCloseTo(0.5, 3);
	expect(at(0.75)).toBeCloseTo(0.4);
	expect(at(1.5)).toBeCloseTo(-0.25);
	expect(at(2.5)).toBe(0);
});

test("cutting a clip or a song in two leaves its sound as it was", async () => {
	const wave = tone(440);
	const cutSec = 1.2345;
	const edl = {
		clips: [
			clip({ trimEndSec: cutSec }),
			clip({ clipId: "two", trimStartSec: cutSec, offsetSec: cutSec }),
		],
		transitions: [],
	};
	const tracks = [
		music({ endSec: cutSec }),
		music({ trackId: "two", startSec: cutSec, trimStartSec: cutSec }),
	];
	// The cut at 1.2345 lies within the half second that is read. Comparing each sample with the
	// uncut tone shows a dip, a click or a shift at the seam.
	for (const film of [{ edl }, { tracks }]) {
		const sound = await mixed(film, { a: source(wave) }, 1, 0.5);
		const off = sound.map((value, i) => value - wave(1 + i / soundRate));
		expect(Math.max(...off.map(Math.abs))).toBeLessThan(0.03);
	}
});

test("no sound clicks where it is cut, nor where the film ends", async () => {
	// Steady levels make a bare cut plain: it would jump by 0.8, and by 1.6 from one song to the
	// other.
	const steady = { a: source(() => 0.8), b: source(() => -0.8) };
	const cut = { trimStartSec: 1, endSec: 1 };
	const films: Record<string, Partial<SoundProject>> = {
		clip: { edl: { clips: [clip({ trimEndSec: 1 })], transitions: [] } },
		song: { tracks: [music(cut)] },
		"film that is saved shorter": { tracks: [music({ trimStartSec: 1 })] },
		"two songs": {
			tracks: [
				music(cut),
				music({ ...cut, startSec: 1, endSec: 2, audioFilePath: "b" }),
			],
		},
	};
	for (const [name, film] of Object.entries(films)) {
		// The film ends at 2 but 3 seconds are read, so its end is tested too, even for the song
		// that would go on until 4.
		const project = { durationSec: 2, ...film };
		const sound = await mixed(project, steady, 0, 3);
		// Away from the edges the level must be whole, or silence would pass as free of clicks.
		expect(loudness(sound.slice(5000, 40_000)), name).toBeCloseTo(0.8);
		// Before the first sample counts as silence, so the start has to fade in as well.
		const clicks = sound.filter(
			(value, i) => Math.abs(value - (sound[i - 1] ?? 0)) > 0.01,
		);
		expect(clicks, name).toHaveLength(0);
	}
});

test("music fades, follows its volume keyframes and can be read from anywhere", async () => {
	const faded = music({ audioFadeInSec: 1, audioFadeOutSec: 2 });
	const keyed = music({
		keyframes: {
			audioVolume: [
				{ t: 1, v: 0 },
				{ t: 3, v: 100 },
			],
		},
	});
	const sources = { a: source(() => 0.8) };
	const level = async (track: AudioTrack, sec: number) =>
		(await mixed({ tracks: [track] }, sources, sec, 0.01))[0];
	// Halfway through the fade in, 0.8 is 0.4. At 3.5 half a second of the 2 second fade out is
	// left, a quarter: 0.2.
	expect(await level(faded, 0.5)).toBeCloseTo(0.4, 2);
	expect(await level(faded, 1.5)).toBeCloseTo(0.8, 2);
	expect(await level(faded, 3.5)).toBeCloseTo(0.2, 2);
	// A fade longer than its track is shortened to it: 1.5 of 2 seconds gives 0.75 × 0.8 = 0.6,
	// where 1.5 of 5 would give 0.24.
	const short = music({ audioFadeInSec: 5, endSec: 2 });
	expect(await level(short, 1.5)).toBeCloseTo(0.6, 2);
	// Before the first keyframe its value holds; at 2, midway between 0 and 100, the volume is 50.
	expect(await level(keyed, 0.5)).toBeCloseTo(0, 2);
	expect(await level(keyed, 2)).toBeCloseTo(0.4, 2);
});

test("our songs die away where the film ends, unless somebody has faded them", async () => {
	const song = { audioFilePath: "assets/music/a.m4a" };
	const sources = {
		a: source(() => 0.8),
		[song.audioFilePath]: source(() => 0.8),
	};
	// Measures 3.2 seconds in, as a share of the source's level: 0.8 seconds before the end of a
	// film of 4.
	const endOf = async (fields: Partial<AudioTrack>, durationSec = 4) => {
		const film = { tracks: [music(fields)], durationSec };
		const sound = await mixed(film, sources, 3.2, 0.01);
		return (sound[0] ?? 0) / 0.8;
	};
	expect(await endOf(song)).toBeCloseTo(0.8, 1);
	// The fade somebody has set starts only at 3.5, so at 3.2 the song is still whole. It is also
	// whole if the film goes on until 6, or if the file is not one of ours.
	expect(await endOf({ ...song, audioFadeOutSec: 0.5 })).toBeCloseTo(1);
	expect(await endOf(song, 6)).toBeCloseTo(1);
	expect(await endOf({})).toBeCloseTo(1);
});

// The source gets loud at second 3, so the last column is when that is heard: 3 / 2, 3 / 0.5, and
// on the curve 2 seconds at 4 × and one at 0.5 ×, together 2.5.
test.each([
	["twice as fast", { speedFactor: 2 }, 1.5],
	["half as fast", { speedFactor: 0.5 }, 6],
	[
		"along a speed curve",
		{
			speedSegments: [
				{ sourceEndSec: 2, speed: 4 },
				{ sourceEndSec: 4, speed: 0.5 },
			],
		},
		0.5 + 1 / 0.5,
	],
])(
	"%s, the pitch stays and sounds come when their picture does",
	async (_, speed, onsetSec) => {
		const sources = {
			a: source((sec) => (sec >= 3 ? tone(440)(sec) : 0), 8),
		};
		const edl = {
			clips: [clip({ ...speed, trimEndSec: 4 })],
			transitions: [],
		};
		const sound = await mixed({ edl }, sources, 0, onsetSec + 0.4, 3000);
		expect(Math.abs(onset(sound) - onsetSec)).toBeLessThan(0.03);
		// Leaves out the first tenth of a second, where the tone is still setting in.
		const during = sound.slice(Math.round((onsetSec + 0.1) * soundRate));
		// Samples merely played faster would give 880 at double speed.
		expect(Math.abs(pitch(during) - 440)).toBeLessThan(8);
		expect(loudness(during)).toBeCloseTo(0.5 * Math.SQRT1_2, 1);
	},
);

test.each([0.25, 0.5, 2, 4])(
	"at %s × each clap is heard once, when it is seen",
	async (speedFactor) => {
		// Unevenly spaced, so that a clap in the wrong place cannot pass for its neighbour. Even
		// at 4 × the closest two are 0.09 seconds apart.
		const clapsAt = [0.5, 0.93, 1.41, 1.77];
		// Dies away by a factor of e every 10 ms while its pitch rises, so it is short and has a
		// clear start.
		const clap = (sec: number) =>
			sec < 0 ? 0 : 0.5 * Math.exp(-sec / 0.01) * Math.sin(9e4 * sec ** 1.5);
		const claps = source((sec) =>
			clapsAt.reduce((sum, at) => sum + clap(sec - at), 0),
		);
		const edl = {
			clips: [clip({ speedFactor, trimEndSec: 2.5 })],
			transitions: [],
		};
		const film = await mixed({ edl }, { a: claps }, 0, 2.5 / speedFactor);
		const heardAt: number[] = [];
		let loudUntil = Number.NEGATIVE_INFINITY;
		film.forEach((value, i) => {
			if (Math.abs(value) < 0.08) return;
			const sec = i / soundRate;
			// Loud samples within 15 ms of the last belong to the same clap. An echo that comes
			// later, as stretching can make, counts as one more and fails the test.
			if (sec > loudUntil + 0.015) heardAt.push(sec);
			loudUntil = sec;
		});
		expect(heardAt).toHaveLength(clapsAt.length);
		for (const [i, sec] of heardAt.entries())
			expect(sec).toBeCloseTo((clapsAt[i] as number) / speedFactor, 1);
	},
);

test("sound of another sample rate keeps its pitch, level and time", async () => {
	const wave = tone(1000);
	const sources = { a: source(wave, 4, 44100) };
	const sound = await mixed({ tracks: [music({})] }, sources, 1, 1);
	// Strict about time too: at 1000 Hz the tone changes by up to 3142 a second, so being about 3
	// µs off already makes an error of 0.01.
	const off = sound.map((value, i) => value - wave(1 + i / soundRate));
	expect(Math.max(...off.map(Math.abs))).toBeLessThan(0.01);
});

// What FFmpeg makes of the same channels; mono is as loud as in any player.
test.each([
	["mono", 1, [0.01, 0.01]],
	["stereo", 2, [0.01, 0.04]],
	["quad", 4, [0.0736, 0.1531]],
	["5.0", 5, [0.1868, 0.2804]],
	["5.1", 6, [0.2504, 0.3582]],
	["6.1", 7, [0.4532, 0.5751]],
	["7.1", 8, [0.5969, 0.8107]],
])("%s sound is mixed as players mix it", async (_, channels, levels) => {
	// The channels lie one after another, each steady at 0.01 times the square of its number:
	// 0.01, 0.04, 0.09, 0.16. Their sums tell which went where: quad's left is 0.01 + 0.09 ×
	// 0.7071 = 0.0736.
	const data = Float32Array.from(
		{ length: channels * 1024 },
		(_, i) => 0.01 * (Math.floor(i / 1024) + 1) ** 2,
	);
	// Read without the mixer, so neither fades nor volumes change the levels.
	const reader = new SoundReader({
		async *sound() {
			yield new AudioSample({
				data,
				format: "f32-planar",
				numberOfChannels: channels,
				sampleRate: soundRate,
				timestamp: 0,
			});
		},
	});
	const [left, right] = await reader.read(0, 1);
	expect(left[0]).toBeCloseTo(levels[0] as number, 3);
	expect(right[0]).toBeCloseTo(levels[1] as number, 3);
});

test("gaps in a source stay silent and do not move what follows", async () => {
	const full = source(() => 0.5);
	const gappy: SoundSource = {
		async *sound(fromSec) {
			// Drops whole blocks by their time and leaves the others' timestamps alone, which are
			// then all that tells of the gap.
			for await (const sample of full.sound(fromSec))
				if (sample.timestamp < 1 || sample.timestamp > 5) yield sample;
		},
	};
	const sound = await mixed(
		{ tracks: [music({ endSec: 8 })] },
		{ a: gappy },
		0,
		6,
	);
	const at = (sec: number) => sound[Math.round(sec * soundRate)];
	// Were the blocks just strung together, second 3 would not be silent.
	expect([at(0.5), at(3), at(5.5)]).toEqual([0.5, 0, 0.5]);
});

test("what is made too loud is turned down, not pressed out of shape", async () => {
	// Reading starts at 1, so the clap lies at second 1 of the result. Volume 200 makes 0.6 of the
	// quiet tone and 1.8 of the clap.
	const isClap = (sec: number) => sec > 2 && sec < 2.01;
	const sources = {
		a: source((sec) => tone(440, isClap(sec) ? 0.9 : 0.3)(sec)),
		b: source(tone(440, 0.9)),
	};
	const [clap, loud] = await Promise.all(
		["a", "b"].map((audioFilePath) =>
			mixed(
				{ tracks: [music({ audioFilePath, audioVolume: 200 })] },
				sources,
				1,
				2,
			),
		),
	);
	// Dividing by √½ turns a sine's loudness back into the height of its peaks.
	const level = (from: number, to: number, sound = clap as Float32Array) =>
		loudness(sound.slice(from * soundRate, to * soundRate)) / Math.SQRT1_2;
	expect(clap?.filter((value) => Math.abs(value) >= 1)).toHaveLength(0);
	expect(level(0, 0.9)).toBeCloseTo(0.6);
	// Half a second after the clap the gain has to be back at its whole level.
	expect(level(1.5, 2)).toBeCloseTo(0.6);
	// A tone of 1.8 should come out as a clean sine with peaks of 0.97; cut-off tops would differ
	// from it.
	const off = loud?.map(
		(value, i) => value - tone(440, 0.97)(1 + i / soundRate),
	);
	expect(level(0.5, 1.5, off)).toBeLessThan(0.01);
});

test("loud sounds together stay within full level; a missing file is named", async () => {
	const mixer = new SoundMixer(async (path) => {
		if (path === "lost") throw new Error("gone");
		return source(() => 0.8);
	});
	mixer.setProject({
		edl: { clips: [], transitions: [] },
		durationSec: 20,
		tracks: [
			music({}),
			music({ trackId: "voice" }),
			music({ trackId: "third", audioFilePath: "lost" }),
		],
	});
	const [left] = await mixer.mix(0, 100);
	// Two voices of 0.8 add up to 1.6, so they have to be turned down, but hardly further than to
	// full level.
	expect(left[50]).toBeGreaterThan(0.95);
	expect(left[50]).toBeLessThanOrEqual(1);
	// A file that cannot be opened does not stop the mix: the other tracks sound, and its path
	// becomes a key of `problems`.
	expect([...mixer.problems.keys()]).toEqual(["lost"]);
});
