// Writes the animated text styles that the app ships: `node content/texts/makeTexts.mjs`.
// They are vector animations; the engine puts the user's words and font into them.
import { mkdirSync, writeFileSync } from "node:fs";

const folder = "content/shipped/packages/gui_editor_video/assets/lottie_texts";
const width = 1000;
const height = 300;
const framesPerSecond = 30;
const length = 90;
const fontSize = 150;

const fixed = (value) => ({ a: 0, k: value });
/** From one value to another between two pictures, slowing down. */
const moving = (from, to, start, end) => {
	const list = (value) => [value].flat();
	const curve = (x, y) => ({
		x: list(from).map(() => x),
		y: list(from).map(() => y),
	});
	return {
		a: 1,
		k: [
			{ t: start, s: list(from), o: curve(0.2, 0.6), i: curve(0.3, 1) },
			{ t: end, s: list(to) },
		],
	};
};

const place = ({ x = width / 2, y, scale = fixed([100, 100, 100]) }) => ({
	o: fixed(100),
	r: fixed(0),
	p: fixed([x, y, 0]),
	a: fixed([0, 0, 0]),
	s: scale,
});

const layer = (type, ks, rest) => ({
	ty: type,
	ks,
	ip: 0,
	op: length,
	st: 0,
	sr: 1,
	bm: 0,
	...rest,
});

/** Letters, words or lines change one after the other, from `change` to as designed. */
const inTurn = (
	change,
	{ by = "letters", start = 0, end = 24, sharp = false } = {},
) => ({
	nm: "in",
	s: {
		t: 0,
		r: 1,
		b: { letters: 1, words: 3, lines: 4 }[by],
		sh: sharp ? 1 : 2,
		rn: 0,
		xe: fixed(0),
		ne: fixed(0),
		a: fixed(100),
		s: sharp ? moving(0, 100, start, end) : fixed(0),
		e: fixed(100),
		o: sharp ? fixed(0) : moving(-100, 100, start, end),
	},
	a: Object.fromEntries(
		Object.entries(change).map(([name, value]) => [name, fixed(value)]),
	),
});

const text = ({
	fill = [1, 1, 1],
	outline,
	size = fontSize,
	offset = [0, 0],
	animators = [],
	box,
}) =>
	layer(
		5,
		place({
			x: width / 2 + offset[0],
			y: height / 2 + offset[1] + (box ? 0 : size * 0.35),
		}),
		{
			t: {
				d: {
					k: [
						{
							t: 0,
							s: {
								...{ f: "Lexend", t: "Your text", s: size, lh: size * 1.15 },
								...{ j: 2, tr: 0, ls: 0, fc: fill },
								...(box && { sz: box, ps: box.map((side) => -side / 2) }),
								...(outline && { sc: outline.color, sw: outline.width }),
							},
						},
					],
				},
				p: {},
				m: { g: 1, a: fixed([0, 0]) },
				a: animators,
			},
		},
	);

const plate = (color, ks) =>
	layer(4, ks, {
		shapes: [
			{
				ty: "gr",
				it: [
					{
						ty: "rc",
						d: 1,
						s: fixed([width, height * 0.8]),
						p: fixed([0, 0]),
						r: fixed(36),
					},
					{ ty: "fl", c: fixed([...color, 1]), o: fixed(100), r: 1 },
					{
						...{
							ty: "tr",
							p: fixed([0, 0]),
							a: fixed([0, 0]),
							s: fixed([100, 100]),
						},
						...{ r: fixed(0), o: fixed(100), sk: fixed(0), sa: fixed(0) },
					},
				],
			},
		],
	});

const dark = { color: [0.05, 0.05, 0.08], width: 9 };

// Front layers come first.
const styles = {
	static: [text({ outline: dark })],
	rise: [text({ outline: dark, animators: [inTurn({ o: 0, p: [0, 70, 0] })] })],
	pop: [
		text({
			fill: [1, 0.86, 0.2],
			outline: dark,
			animators: [inTurn({ o: 0, s: [20, 20, 100], r: -25 }, { end: 22 })],
		}),
	],
	typewriter: [
		text({
			outline: dark,
			animators: [inTurn({ o: 0 }, { end: 36, sharp: true })],
		}),
	],
	words: [
		text({
			outline: dark,
			animators: [inTurn({ o: 0, p: [0, 40, 0] }, { by: "words", end: 30 })],
		}),
	],
	banner: [
		text({
			fill: [0.07, 0.07, 0.1],
			size: 130,
			box: [width * 0.9, height * 0.7],
			animators: [
				inTurn({ o: 0, p: [-60, 0, 0] }, { start: 8, end: 26, by: "lines" }),
			],
		}),
		plate(
			[1, 0.82, 0.25],
			place({
				y: height / 2,
				scale: moving([0, 100, 100], [100, 100, 100], 0, 14),
			}),
		),
	],
	echo: [
		text({ animators: [inTurn({ o: 0 }, { end: 16 })] }),
		text({
			fill: [0.98, 0.25, 0.5],
			offset: [8, 8],
			animators: [inTurn({ o: 0, p: [60, 0, 0] }, { start: 4, end: 24 })],
		}),
		text({
			fill: [0.2, 0.8, 0.95],
			offset: [-8, -6],
			animators: [inTurn({ o: 0, p: [-60, 0, 0] }, { start: 8, end: 28 })],
		}),
	],
	highlight: [
		text({
			fill: [1, 0.45, 0.25],
			outline: dark,
			animators: [inTurn({ fc: [1, 1, 1, 1] }, { end: 45 })],
		}),
	],
};

mkdirSync(folder, { recursive: true });
for (const [name, layers] of Object.entries(styles))
	writeFileSync(
		`${folder}/${name}.json`,
		JSON.stringify({
			...{ v: "5.7.0", nm: name, fr: framesPerSecond, ip: 0, op: length },
			...{ w: width, h: height, ddd: 0, assets: [] },
			fonts: {
				list: [
					{ fName: "Lexend", fFamily: "Lexend", fStyle: "Bold", ascent: 74 },
				],
			},
			layers: layers.map((one, i) => ({
				...one,
				ind: i + 1,
				nm: `${name} ${i + 1}`,
			})),
		}),
	);
