import { rate } from "./soundfont.mjs";

/** A saw without the harmonics that would fold back as noise. */
function saw(phase, step) {
	let value = 2 * phase - 1;
	if (phase < step) {
		const t = phase / step;
		value -= t + t - t * t - 1;
	} else if (phase > 1 - step) {
		const t = (phase - 1) / step;
		value -= t * t + t + t + 1;
	}
	return value;
}

const waves = {
	saw,
	square: (phase, step) => saw(phase, step) - saw((phase + 0.5) % 1, step),
	triangle: (phase) => 4 * Math.abs(phase - 0.5) - 1,
	sine: (phase) => Math.sin(2 * Math.PI * phase),
	/** A soft bell or electric piano, by one tone that bends another. */
	bell: (phase, _, age) =>
		Math.sin(
			2 * Math.PI * phase +
				2.2 * Math.exp(-6 * age) * Math.sin(2 * Math.PI * ((phase * 2) % 1)),
		),
};

const defaults = {
	...{ wave: "saw", voices: 1, detune: 0, width: 0.8, sub: 0 },
	...{ attack: 0.005, decay: 0.2, sustain: 0.7, release: 0.15 },
	/** The filter opens to `cutoff` and by `sweep` octaves more, which decay. */
	...{ cutoff: 4000, sweep: 0, sweepDecay: 0.2, resonance: 0.2 },
	/** Half steps that a note falls from while it begins. */
	...{ fall: 0, fallDecay: 0.03 },
};

/** Plays notes (in seconds) with a synthesizer's settings. */
export function playSynth(notes, settings, seconds, chance) {
	const patch = { ...defaults, ...settings };
	const frames = Math.round(seconds * rate);
	const out = [new Float32Array(frames), new Float32Array(frames)];
	const wave = waves[patch.wave];
	for (const { sec, long, pitch, loud } of notes) {
		const first = Math.max(0, Math.round(sec * rate));
		const held = long;
		const count = Math.min(
			frames - first,
			Math.round((held + patch.release * 4) * rate),
		);
		const base = 440 * 2 ** ((pitch - 69) / 12);
		const voices = Array.from({ length: patch.voices }, (_, index) => {
			const place = patch.voices > 1 ? (2 * index) / (patch.voices - 1) - 1 : 0;
			const right = 0.5 + 0.5 * patch.width * place * (index % 2 ? -1 : 1);
			return {
				phase: patch.voices > 1 ? chance() : 0,
				ratio: 2 ** ((place * patch.detune) / 1200),
				gains: [Math.sqrt(1 - right), Math.sqrt(right)],
			};
		});
		const level = (loud * loud) / Math.sqrt(patch.voices);
		const state = [0, 0, 0, 0];
		let subPhase = 0;
		let damping = 0;
		let tune = 0;
		let gain = 0;
		let gainStep = 0;
		for (let n = 0; n < count; n++) {
			const age = n / rate;
			if (n % 32 === 0) {
				const open =
					patch.cutoff * 2 ** (patch.sweep * Math.exp(-age / patch.sweepDecay));
				tune = 2 * Math.sin((Math.PI * Math.min(open, 9000)) / rate);
				damping = Math.min(2 - 1.9 * patch.resonance, 2 / tune - tune / 2);
				gainStep = (volumeAt(patch, age + 32 / rate, held) - gain) / 32;
			}
			gain += gainStep;
			const bend = patch.fall
				? 2 ** ((patch.fall * Math.exp(-age / patch.fallDecay)) / 12)
				: 1;
			let left = 0;
			let right = 0;
			for (const voice of voices) {
				const step = (base * bend * voice.ratio) / rate;
				const value = wave(voice.phase, step, age);
				left += value * voice.gains[0];
				right += value * voice.gains[1];
				voice.phase = (voice.phase + step) % 1;
			}
			if (patch.sub) {
				subPhase = (subPhase + (base * bend) / 2 / rate) % 1;
				const low = patch.sub * Math.sin(2 * Math.PI * subPhase);
				left += low;
				right += low;
			}
			const at = first + n;
			state[0] += tune * state[1];
			state[1] += tune * (left - state[0] - damping * state[1]);
			state[2] += tune * state[3];
			state[3] += tune * (right - state[2] - damping * state[3]);
			out[0][at] += state[0] * gain * level;
			out[1][at] += state[2] * gain * level;
		}
	}
	return out;
}

function volumeAt({ attack, decay, sustain, release }, age, held) {
	const during = (at) =>
		at < attack
			? at / attack
			: sustain + (1 - sustain) * Math.exp(-(at - attack) / decay);
	if (age < held) return during(age);
	return during(held) * Math.exp(-(age - held) / release);
}
