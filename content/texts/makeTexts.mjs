// Writes the animated texts that the app ships: `node content/texts/makeTexts.mjs`.
// The designs are in designs.mjs; the engine puts the user's words and font into them.
import { mkdirSync, rmSync, writeFileSync } from "node:fs";
import { designs } from "./designs.mjs";

const folder = "content/shipped/packages/gui_editor_video/assets/lottie_texts";
const framesPerSecond = 30;
const fixed = (value) => ({ a: 0, k: value });

function animationOf(name, design) {
	const { font = "Lexend", width = 1000, height = 480, margin = 0.07 } = design;
	const { size = 210, lineHeight = 1.12, words = "Your text", look } = design;
	const length = 90;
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
	return {
		...{ v: "5.7.0", nm: name, fr: framesPerSecond, ip: 0, op: length },
		...{ w: width, h: height, ddd: 0, assets: [] },
		fonts: {
			list: [{ fName: font, fFamily: font, fStyle: "Bold", ascent: 74 }],
		},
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

rmSync(folder, { recursive: true, force: true });
mkdirSync(folder, { recursive: true });
for (const [name, design] of Object.entries(designs))
	writeFileSync(
		`${folder}/${name}.json`,
		JSON.stringify(animationOf(name, design)),
	);
