const framesPerSecond = 30;
const length = 90;
const fixed = (value) => ({ a: 0, k: value });

/** A design as a vector animation. */
export function animationOf(name, design) {
	const { font = "Lexend", width = 1000, height = 480, margin = 0.07 } = design;
	const { size = 210, lineHeight = 1.12, words = "Your text", look } = design;
	const area = [width * (1 - 2 * margin), height - 2 * margin * width];
	const style = {
		...{ f: font, t: words, s: size, lh: size * lineHeight, j: 2 },
		...{ tr: 0, ls: 0, fc: [1, 1, 1], sz: area },
		ps: area.map((side) => -side / 2),
	};
	const ks = {
		...{ o: fixed(100), r: fixed(0), a: fixed([0, 0, 0]) },
		p: fixed([width / 2, height / 2, 0]),
		s: fixed([100, 100, 100]),
	};
	const fStyle = design.isThin ? "Regular" : "Bold";
	return {
		...{ v: "5.7.0", nm: name, fr: framesPerSecond, ip: 0, op: length },
		...{ w: width, h: height, ddd: 0, assets: [] },
		fonts: { list: [{ fName: font, fFamily: font, fStyle, ascent: 74 }] },
		layers: [
			{
				...{ ty: 5, nm: name, ind: 1, ip: 0, op: length, st: 0, sr: 1, bm: 0 },
				ks,
				t: {
					d: { k: [{ t: 0, s: style }] },
					...{ p: {}, m: { g: 1, a: fixed([0, 0]) }, a: [] },
					look,
				},
			},
		],
	};
}

/** The same for a small square, which a few letters fill. */
export function previewOf(name, design) {
	const hasPlate = design.look.paints.some(({ plate }) => plate);
	const margin = hasPlate ? 0.15 : 0.07;
	const square = { width: 600, height: 600, size: 300, margin };
	return animationOf(name, { ...design, ...square });
}
