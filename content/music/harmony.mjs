// Chords and scales as numbers: pitches count half steps, 60 is the middle C.

const letters = { C: 0, D: 2, E: 4, F: 5, G: 7, A: 9, B: 11 };

/** The half steps over the root that each kind of chord has. */
const kinds = {
	"": [0, 4, 7],
	m: [0, 3, 7],
	5: [0, 7],
	6: [0, 4, 7, 9],
	m6: [0, 3, 7, 9],
	7: [0, 4, 7, 10],
	m7: [0, 3, 7, 10],
	maj7: [0, 4, 7, 11],
	9: [0, 4, 7, 10, 14],
	m9: [0, 3, 7, 10, 14],
	maj9: [0, 4, 7, 11, 14],
	add9: [0, 4, 7, 14],
	madd9: [0, 3, 7, 14],
	sus2: [0, 2, 7],
	sus4: [0, 5, 7],
	"7sus4": [0, 5, 7, 10],
	dim: [0, 3, 6],
	dim7: [0, 3, 6, 9],
	m7b5: [0, 3, 6, 10],
	aug: [0, 4, 8],
};

const scales = {
	major: [0, 2, 4, 5, 7, 9, 11],
	minor: [0, 2, 3, 5, 7, 8, 10],
	dorian: [0, 2, 3, 5, 7, 9, 10],
	mixolydian: [0, 2, 4, 5, 7, 9, 10],
	harmonic: [0, 2, 3, 5, 7, 8, 11],
};

const remainder = (value, by) => ((value % by) + by) % by;

/** "F#" or "Bb" as 0 to 11. */
export function pitchClass(name) {
	const [letter, ...signs] = name;
	const shift = signs.reduce((sum, sign) => sum + (sign === "#" ? 1 : -1), 0);
	return remainder(letters[letter] + shift, 12);
}

/** "Am7/G": its root, its bass and all its tones, from the root up. */
export function chordOf(symbol) {
	const [, name, kind, bass] = /^([A-G][#b]?)([^/]*)(?:\/(.+))?$/.exec(symbol);
	const steps = kinds[kind];
	if (!steps) throw new Error(`No chord is called ${symbol}`);
	const root = pitchClass(name);
	return {
		symbol,
		root,
		bass: bass ? pitchClass(bass) : root,
		tones: steps.map((step) => (root + step) % 12),
		fifth: (root + (steps.find((s) => s >= 6 && s <= 8) ?? 7)) % 12,
		third: (root + steps[1]) % 12,
	};
}

/** The pitch of a class that lies nearest to another pitch. */
export function nearest(pitch, toClass) {
	const up = remainder(toClass - pitch, 12);
	return up <= 6 ? pitch + up : pitch + up - 12;
}

/** The chord in close position, moved as little as possible from the one before. */
export function voicing(chord, center, before) {
	// The bass has the root; five tones at once are mud.
	const tones = chord.tones.length > 4 ? chord.tones.slice(1) : chord.tones;
	const sorted = [...new Set(tones)].sort((a, b) => a - b);
	let best;
	let least = Number.POSITIVE_INFINITY;
	for (let lowest = center - 12; lowest <= center + 3; lowest++) {
		const first = sorted.indexOf(remainder(lowest, 12));
		if (first < 0) continue;
		const pitches = sorted.map((_, index) => {
			const tone = sorted[(first + index) % sorted.length];
			return lowest + remainder(tone - lowest, 12);
		});
		const middle = pitches.reduce((a, b) => a + b) / pitches.length;
		const moved = (before ?? []).reduce(
			(sum, pitch) =>
				sum + Math.min(...pitches.map((other) => Math.abs(other - pitch))),
			0,
		);
		const cost = moved + 0.8 * Math.abs(middle - center);
		if (cost < least) {
			least = cost;
			best = pitches;
		}
	}
	return best;
}

/** "3", "#4", "5'" or "7,": a step of the scale, an octave up or down for each mark. */
export function degreePitch(token, tonic, scale) {
	const [, sign, digits, marks] = /^([#b]?)(\d)([',]*)$/.exec(token) ?? [];
	if (!digits) throw new Error(`"${token}" is no step of a scale`);
	const octaves = [...marks].reduce((sum, m) => sum + (m === "'" ? 1 : -1), 0);
	const shift = { "#": 1, b: -1 }[sign] ?? 0;
	return tonic + scales[scale][Number(digits) - 1] + shift + 12 * octaves;
}

/** The second voice of a melody, two steps of the scale under it. */
export function thirdBelow(pitch, tonic, scale) {
	const belongs = (other) =>
		scales[scale].includes(remainder(other - tonic, 12));
	let steps = 0;
	let other = pitch;
	while (steps < 2) if (belongs(--other)) steps++;
	return other;
}
