// Stickers drawn by hand, to point at things and to mark them: lines with a white rim, so
// that they are seen on any picture. Each is named in all languages `like` an emoji.

const red = "#ff3b5c";
const yellow = "#ffc928";
const blue = "#2f9bff";
const green = "#22c58b";
const violet = "#8a5cff";
const ink = "#1d1a2b";

const line = (color, path, more = {}) => ({ color, path, ...more });

/** Letters that are 40 high, with how wide they are. */
const letters = {
	c: [23, "M23 8C16 -4 0 -2 0 20C0 42 16 44 23 32"],
	e: [20, "M20 0L0 0L0 40L20 40M0 20L16 20"],
	k: [22, "M0 0L0 40M21 0L2 22M8 17L22 40"],
	l: [18, "M0 0L0 40L18 40"],
	n: [22, "M0 40L0 0L22 40L22 0"],
	o: [26, "M13 0C30 0 30 40 13 40C-4 40 -4 0 13 0Z"],
	w: [34, "M0 0L8 40L17 12L26 40L34 0"],
};

/** Letters beside each other, as wide as a sticker and rising a little. */
function word(text, color) {
	const space = 15;
	const signs = [...text].map((sign) => letters[sign]);
	const wide = signs.reduce((sum, [width]) => sum + width + space, 0) - space;
	const size = Math.min(104 / wide, 1.5);
	let x = 64 - (wide * size) / 2;
	const paths = signs.map(([width, path]) => {
		const left = x;
		x += (width + space) * size;
		return path.replace(/(-?\d+) (-?\d+)/g, (_, across, down) => {
			const at = left + across * size;
			const rise = (64 - at) * 0.12;
			return `${Math.round(at)} ${Math.round(64 + (down - 20) * size * 1.25 + rise)}`;
		});
	});
	return line(color, paths.join(""), { width: 11 });
}

export const drawn = {
	"drawn-arrow": {
		like: "right-arrow-curving-down",
		lines: [
			line(
				red,
				"M14 34C52 10 96 28 100 96M77 77C86 84 94 92 100 100C104 90 109 81 117 73",
			),
		],
	},
	"drawn-loop-arrow": {
		like: "right-arrow",
		lines: [
			line(
				blue,
				"M10 84C34 92 62 80 70 56C76 36 52 28 46 46C40 68 76 82 112 62M92 48C100 52 107 57 113 61C107 68 102 76 100 86",
			),
		],
	},
	"drawn-arrow-down": {
		like: "down-arrow",
		lines: [
			line(
				yellow,
				"M66 12C61 42 67 74 63 112M36 86C45 94 55 103 63 114C72 102 82 92 94 84",
				{ width: 12 },
			),
		],
	},
	"drawn-circle": {
		like: "hollow-red-circle",
		lines: [
			line(
				red,
				"M84 22C42 10 8 34 10 66C12 100 50 114 82 104C116 94 126 56 104 34C88 18 56 14 34 26",
				{ width: 7 },
			),
		],
	},
	"drawn-underline": {
		like: "wavy-dash",
		lines: [
			line(
				yellow,
				"M8 58C44 46 84 44 118 50C84 54 52 62 28 74C54 68 78 68 100 74",
				{ width: 9 },
			),
		],
	},
	"drawn-check": {
		like: "check-mark",
		lines: [
			line(green, "M18 70C30 78 40 90 48 104C62 68 82 40 112 18", {
				width: 14,
			}),
		],
	},
	"drawn-cross": {
		like: "cross-mark",
		lines: [
			line(red, "M24 22C50 48 76 74 104 106M104 24C76 48 50 76 24 104", {
				width: 14,
			}),
		],
	},
	"drawn-heart": {
		like: "red-heart",
		lines: [
			line(
				red,
				"M64 108C30 84 8 58 16 36C26 12 56 18 64 42C74 16 104 14 112 38C118 62 92 88 60 110",
				{ width: 10 },
			),
		],
	},
	"drawn-star": {
		like: "star",
		lines: [
			line(
				yellow,
				"M30 112C42 78 54 44 66 12C76 46 86 80 98 112C70 92 40 70 12 48C48 50 84 48 118 46C88 68 58 92 28 114",
				{ width: 9 },
			),
		],
	},
	"drawn-sparkles": {
		like: "sparkles",
		lines: [
			line(
				yellow,
				"M50 18C54 48 62 58 90 64C62 70 54 80 50 110C46 80 38 70 10 64C38 58 46 48 50 18Z",
				{ fill: yellow, width: 5 },
			),
			line(
				yellow,
				"M100 10C102 22 106 26 118 28C106 30 102 34 100 46C98 34 94 30 82 28C94 26 98 22 100 10Z",
				{ fill: yellow, width: 4 },
			),
			line(
				yellow,
				"M100 86C102 96 105 99 115 101C105 103 102 106 100 116C98 106 95 103 85 101C95 99 98 96 100 86Z",
				{ fill: yellow, width: 4 },
			),
		],
	},
	"drawn-crown": {
		like: "crown",
		lines: [
			line(
				yellow,
				"M22 96C18 74 14 54 10 34C24 46 34 56 42 62C48 46 56 32 64 20C72 32 80 46 88 62C98 54 108 44 118 34C114 56 110 76 106 96C78 100 50 100 22 96Z",
				{ width: 10 },
			),
		],
	},
	"drawn-lightning": {
		like: "high-voltage",
		lines: [
			line(
				yellow,
				"M74 10C60 30 44 50 30 70C42 70 52 69 62 68C56 84 50 100 46 118C64 96 82 74 98 52C86 53 76 54 66 55C70 40 73 25 74 10Z",
				{ fill: yellow, width: 6 },
			),
		],
	},
	"drawn-rays": {
		like: "collision",
		lines: [
			line(
				red,
				"M22 104C20 92 18 80 14 68M46 86C42 66 40 46 40 24M74 84C82 66 92 46 104 28M90 104C100 98 110 94 120 90",
				{ width: 12 },
			),
		],
	},
	"drawn-exclamation": {
		like: "red-exclamation-mark",
		lines: [
			line(
				red,
				"M46 14C48 38 50 58 52 80M54 106L54 107M84 12C82 36 80 58 78 78M76 104L76 105",
				{ width: 15 },
			),
		],
	},
	"drawn-question": {
		like: "red-question-mark",
		lines: [
			line(violet, "M36 42C36 10 94 8 94 40C94 62 66 62 66 84M66 109L66 110", {
				width: 14,
			}),
		],
	},
	"drawn-speech": {
		like: "speech-balloon",
		lines: [
			line(
				ink,
				"M62 14C100 12 120 32 118 54C116 78 92 92 58 90C48 100 36 108 22 112C28 102 32 94 32 84C16 76 8 64 10 48C14 26 34 14 62 14Z",
				{ fill: "#ffffff", width: 6 },
			),
		],
	},
	"drawn-flower": {
		like: "blossom",
		lines: [
			line(
				"#ff7ab8",
				"M64 48C50 8 92 8 76 46C106 20 128 56 86 62C126 72 104 108 78 80C88 120 44 120 56 80C26 104 4 70 44 62C4 52 28 16 56 46Z",
				{ fill: "#ff7ab8", width: 5 },
			),
			line(yellow, "M66 52C78 52 80 74 66 76C52 76 52 52 66 52Z", {
				fill: yellow,
				width: 4,
				bare: true,
			}),
		],
	},
	"drawn-spiral": {
		like: "cyclone",
		lines: [
			line(
				violet,
				"M66 66C70 58 58 54 54 64C50 80 74 86 82 70C90 48 64 34 46 46C22 64 38 102 70 100C106 96 116 54 92 30",
				{ width: 9 },
			),
		],
	},
	"drawn-smile": {
		like: "slightly-smiling-face",
		lines: [
			line(
				ink,
				"M44 34C45 42 45 48 44 54M84 34C83 42 83 48 84 54M22 70C34 108 94 110 108 68",
				{ width: 12 },
			),
		],
	},
	"drawn-sun": {
		like: "sun",
		lines: [
			line(
				yellow,
				"M64 40C94 40 96 88 64 88C32 88 34 40 66 40M64 10L64 20M64 108L64 118M10 64L20 64M108 64L118 64M26 26L33 33M95 95L102 102M102 26L95 33M33 95L26 102",
				{ width: 9 },
			),
		],
	},
	"drawn-new": { like: "new-button", lines: [word("new", red)] },
	"drawn-cool": { like: "cool-button", lines: [word("cool", blue)] },
	"drawn-ok": { like: "ok-button", lines: [word("ok", green)] },
};

/** The drawing as a part of an SVG file that is 128 wide. */
export function drawnBody({ lines }) {
	const path = ({ path, width = 10 }, color, rim, fill) =>
		`<path d="${path}" fill="${fill}" stroke="${color}" stroke-width="${width + rim}" stroke-linecap="round" stroke-linejoin="round"/>`;
	return [
		...lines
			.filter(({ bare }) => !bare)
			.map((line) => path(line, "#fff", 9, line.fill ? "#fff" : "none")),
		...lines.map((line) => path(line, line.color, 0, line.fill ?? "none")),
	].join("");
}
