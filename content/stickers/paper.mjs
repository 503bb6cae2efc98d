// Stickers cut and torn out of paper. Each is named in all languages `like` an emoji.

/** Chances that are the same each time. */
function dice(seed) {
	let state = seed;
	return () => {
		state = (state * 48271) % 2147483647;
		return state / 2147483647;
	};
}

/** Along these corners, as a hand tears paper: `rough` tells how far it strays. */
function torn(corners, rough, seed) {
	const chance = dice(seed);
	const points = corners.flatMap(([x, y], i) => {
		const [toX, toY] = corners[(i + 1) % corners.length];
		const count = Math.max(1, Math.round(Math.hypot(toX - x, toY - y) / 4));
		return Array.from({ length: count }, (_, step) => [
			x + ((toX - x) * step) / count + (chance() - 0.5) * rough,
			y + ((toY - y) * step) / count + (chance() - 0.5) * rough,
		]);
	});
	return `M${points.map(([x, y]) => `${x.toFixed(1)} ${y.toFixed(1)}`).join("L")}Z`;
}

const sheet = (path, color, more = "") =>
	`<path d="${path}" fill="${color}"${more}/>`;
const line = (path, color, width, more = "") =>
	`<path d="${path}" fill="none" stroke="${color}" stroke-width="${width}" stroke-linecap="round" stroke-linejoin="round"${more}/>`;
/** Paper lies a little above the picture. */
const lying = (path, color) =>
	sheet(path, "#000", ' opacity=".1" transform="translate(3 5)"') +
	sheet(path, "#000", ' opacity=".16" transform="translate(1.2 2)"') +
	sheet(path, color);
const turned = (content, degrees) =>
	`<g transform="rotate(${degrees} 64 64)">${content}</g>`;
/** A piece of sticky tape that lets through what is below. */
const tape = (x, y, degrees, color = "#f2d9a0") =>
	`<g transform="translate(${x} ${y}) rotate(${degrees})">${sheet("M-21 -8L-19.5 -5.5L-21 -3L-19.5 0L-21 3L-19.5 5.5L-21 8L21 8L19.5 5.5L21 3L19.5 0L21 -3L19.5 -5.5L21 -8Z", color, ' opacity=".82"')}</g>`;

const heart =
	"M64 112C34 90 10 70 12 44C14 20 44 12 64 38C84 12 114 20 116 44C118 70 94 90 64 112Z";
const star = "M64 10L79 46L118 49L88 74L98 112L64 91L30 112L40 74L10 49L49 46Z";
const ticket =
	"M8 38L120 38L120 54A10 10 0 0 0 120 74L120 90L8 90L8 74A10 10 0 0 0 8 54Z";
const label =
	"M40 24L112 24Q118 24 118 30L118 98Q118 104 112 104L40 104L10 68Q8 64 10 60Z";

export const papers = {
	"paper-note": {
		like: "memo",
		body: turned(
			lying("M18 22L110 22L110 92L92 112L18 112Z", "#ffe56b") +
				sheet("M110 92L92 112L94 90Z", "#e5bf36") +
				line("M32 50L96 50M32 66L96 66M32 82L78 82", "#cfae3a", 3) +
				tape(64, 21, -3, "#ffffff"),
			-5,
		),
	},
	"paper-torn": {
		like: "page-with-curl",
		body: turned(
			lying(
				torn(
					[
						[12, 20],
						[116, 16],
						[118, 108],
						[14, 112],
					],
					5,
					7,
				),
				"#ffffff",
			) +
				sheet(
					torn(
						[
							[17, 25],
							[112, 21],
							[113, 103],
							[19, 107],
						],
						2.4,
						19,
					),
					"#f7f1e3",
				) +
				line(
					"M24 44L108 41M24 58L108 55M24 72L108 69M25 86L109 83",
					"#a9c6e8",
					2,
				) +
				line("M38 27L40 103", "#ef8f8f", 2),
			3,
		),
	},
	"paper-frame": {
		like: "framed-picture",
		body: turned(
			// The way around the window runs against the way around the frame.
			lying(
				"M16 8L112 8L112 120L16 120ZM24 16L24 96L104 96L104 16Z",
				"#fdfbf5",
			) + tape(64, 8, 4, "#9fd8cf"),
			-4,
		),
	},
	"paper-tape": {
		like: "bookmark",
		body: turned(
			sheet(
				"M2 48L6 52L2 56L6 60L2 64L6 68L2 72L6 76L2 80L126 80L122 76L126 72L122 68L126 64L122 60L126 56L122 52L126 48Z",
				"#ff9db8",
				' opacity=".9"',
			) +
				[16, 40, 64, 88, 112]
					.map((x) =>
						sheet(
							`M${x} 58A6 6 0 1 1 ${x} 70A6 6 0 1 1 ${x} 58Z`,
							"#ffffff",
							' opacity=".85"',
						),
					)
					.join(""),
			-8,
		),
	},
	"paper-heart": {
		like: "red-heart",
		body: turned(
			lying(heart, "#ffffff") +
				sheet(heart, "#ff4d6d", ' transform="translate(6.4 6) scale(.9)"') +
				line("M64 44L64 98", "#c92a4b", 2, ' opacity=".55"'),
			-6,
		),
	},
	"paper-star": {
		like: "star",
		body: turned(
			lying(star, "#ffc928") +
				sheet(
					"M64 10L64 66L49 46ZM118 49L64 66L88 74ZM98 112L64 66L64 91ZM30 112L64 66L40 74ZM10 49L64 66L49 46Z",
					"#e9a800",
					' opacity=".6"',
				),
			8,
		),
	},
	"paper-ticket": {
		like: "ticket",
		body: turned(
			lying(ticket, "#ff7a59") +
				line("M88 44L88 84", "#ffffff", 3, ' opacity=".85"') +
				line("M22 46L78 46L78 82L22 82Z", "#ffffff", 2.5) +
				sheet(
					"M50 51L53.5 60L63 60.5L55.5 66.5L58 76L50 70.5L42 76L44.5 66.5L37 60.5L46.5 60Z",
					"#ffffff",
				),
			-10,
		),
	},
	"paper-label": {
		like: "label",
		body: turned(
			lying(label, "#e2bd8b") +
				sheet("M30 56A8 8 0 1 1 30 72A8 8 0 1 1 30 56Z", "#ffffff") +
				sheet("M30 60A4 4 0 1 1 30 68A4 4 0 1 1 30 60Z", "#8a6a44") +
				line("M52 50L104 50M52 66L104 66M52 82L86 82", "#a67c4c", 3) +
				line("M30 64C14 60 4 44 6 18", "#ffffff", 3),
			6,
		),
	},
	"paper-bubble": {
		like: "speech-balloon",
		body: turned(
			lying(
				torn(
					[
						[22, 18],
						[106, 14],
						[120, 30],
						[118, 78],
						[104, 92],
						[60, 94],
						[34, 116],
						[38, 94],
						[20, 92],
						[8, 78],
						[10, 32],
					],
					2.2,
					31,
				),
				"#ffffff",
			) +
				sheet(
					"M42 48A6 6 0 1 1 42 60A6 6 0 1 1 42 48ZM64 48A6 6 0 1 1 64 60A6 6 0 1 1 64 48ZM86 48A6 6 0 1 1 86 60A6 6 0 1 1 86 48Z",
					"#2b2a33",
				),
			-3,
		),
	},
	"paper-plane": {
		like: "small-airplane",
		body:
			lying("M8 60L122 14L86 112L60 82Z", "#ffffff") +
			sheet("M122 14L60 82L56 114L72 96Z", "#c9d6e6") +
			sheet("M122 14L8 60L38 72Z", "#edf2f8") +
			line("M6 100C18 108 26 96 20 88", "#ffffff", 3.5),
	},
};
