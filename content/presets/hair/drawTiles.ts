/*
 * Draws the tiles for haircuts and hair colours. A style is a function from a colour and its shade
 * to pieces of SVG, behind the person and over the face. A table of tiles picks a style, the
 * colours and a person for each id, so one style can serve many tiles. `drawTiles` puts these
 * together into a drawing per id, and all of them become WebP files in one call.
 */
import { type DrawnPerson, drawnPerson, drawSvgs } from "../drawnPerson.ts";

type Hair = Pick<DrawnPerson, "behind" | "hair">;

const path = (color: string, d: string) => `<path d="${d}" fill="${color}"/>`;
/** Strands that shine. */
const shine = (d: string) =>
	`<path d="${d}" fill="none" stroke="#fff" stroke-opacity=".22" stroke-width="3" stroke-linecap="round"/>`;

/** Over the forehead, parted on the viewer's right. */
const sidePart =
	"M61 92C54 48 78 30 104 31C136 31 148 58 139 92C138 78 131 66 118 57C104 70 82 74 69 76C65 81 63 86 61 92Z";
const middlePart =
	"M61 94C54 48 76 30 100 31C124 30 146 48 139 94C137 76 124 62 101 48C78 62 64 76 61 94Z";

function dots(color: string, places: readonly (readonly number[])[]): string {
	return `<g fill="${color}">${places.map(([x, y, r]) => `<circle cx="${x}" cy="${y}" r="${r}"/>`).join("")}</g>`;
}

/** So many circles around the head, from one angle to another. */
function curlsAround(
	[from, to]: readonly [number, number],
	count: number,
	[across, down, size]: readonly [number, number, number],
) {
	// The sizes go round in threes, so that the curls look uneven: from 13 they are 13, 14.5, 16
	// and 13 again.
	return Array.from({ length: count }, (_, at) => {
		// Degrees run clockwise from the right, as y grows downwards, so 270 is the top of the
		// head. From 130 to 410 goes from the lower left over the top to the lower right; 26
		// circles then lie 11.2 degrees apart. Both ends get a circle, which is why it divides by
		// `count - 1` and `count` has to be 2 or more.
		const angle = ((from + ((to - from) * at) / (count - 1)) * Math.PI) / 180;
		return [
			Math.round(100 + Math.cos(angle) * across),
			Math.round(88 + Math.sin(angle) * down),
			size + (at % 3) * 1.5,
		];
	});
}

/**
 * `behind` is painted before neck and body, `hair` after everything else. Strands that fall over
 * the shoulders in front therefore belong to `hair`, and what is to vanish behind them to
 * `behind`.
 */
const styles: Readonly<Record<string, (color: string, shade: string) => Hair>> =
	{
		bob: (color, shade) => ({
			behind: path(
				shade,
				"M56 84C52 34 148 34 144 84C148 110 150 126 146 138C136 146 124 142 120 138H80C76 142 64 146 54 138C50 126 52 110 56 84Z",
			),
			hair:
				path(color, sidePart) +
				path(
					color,
					"M61 88C56 110 54 128 57 139C64 144 72 142 75 138C68 124 65 104 66 84ZM139 88C144 110 146 128 143 139C136 144 128 142 125 138C132 124 135 104 134 80Z",
				) +
				shine("M76 46Q90 36 108 38"),
		}),
		// Eight tiles that show colours use this style too, so a change here shows in all of them.
		// The strands end at y = 192, past the lower edge of the tile, which lies at about 177 in
		// the usual view.
		longWaves: (color, shade) => ({
			behind: path(
				shade,
				"M56 84C50 32 150 32 144 84C150 104 146 118 154 134C162 152 150 166 156 186H44C50 166 38 152 46 134C54 118 50 104 56 84Z",
			),
			hair:
				path(color, sidePart) +
				path(
					color,
					"M62 84C54 104 62 118 52 134C42 152 54 168 48 192C60 196 70 190 72 180C64 164 78 150 72 134C66 118 66 104 66 82ZM138 84C146 104 138 118 148 134C158 152 146 168 152 192C140 196 130 190 128 180C136 164 122 150 128 134C134 118 134 104 134 78Z",
				) +
				shine("M76 46Q90 36 108 38M56 140Q52 156 60 170"),
		}),
		straight: (color, shade) => ({
			behind: path(shade, "M57 84C50 32 150 32 143 84L152 192H48Z"),
			hair:
				path(color, middlePart) +
				path(color, "M62 82L48 196H72L69 84ZM138 82L152 196H128L131 84Z") +
				shine("M76 52Q86 42 96 40M58 116L54 170M142 116L146 170"),
		}),
		bangs: (color, shade) => ({
			behind: path(
				shade,
				"M56 84C50 32 150 32 144 84L150 158C134 166 66 166 50 158Z",
			),
			hair:
				path(
					color,
					"M60 100C52 46 76 30 100 30C124 30 148 46 140 100L134 74C120 79 80 79 66 74Z",
				) +
				path(
					color,
					"M61 84L50 160C58 166 68 164 73 158L67 78ZM139 84L150 160C142 166 132 164 127 158L133 78Z",
				) +
				shine("M76 48Q100 36 124 48"),
		}),
		pixie: (color) => ({
			hair:
				path(
					color,
					"M62 96C52 44 78 26 106 28C138 30 148 60 138 96C136 84 132 74 126 66C112 76 88 84 70 74C67 80 65 88 62 96Z",
				) + shine("M78 46Q94 34 114 38M84 62Q100 66 116 58"),
		}),
		// One arc runs around the whole head, and two short ones widen it at the lower left and
		// right. The rows in front stay between 188 and 352 degrees, with their centres above the
		// eyes, to keep the face free.
		curls: (color, shade) => ({
			behind: dots(shade, [
				...curlsAround([130, 410], 26, [52, 54, 13]),
				...curlsAround([130, 180], 5, [56, 66, 13]),
				...curlsAround([0, 50], 5, [56, 66, 13]),
			]),
			hair:
				dots(color, [
					...curlsAround([188, 352], 13, [39, 42, 9.5]),
					...curlsAround([200, 340], 9, [30, 46, 9]),
				]) +
				dots("#ffffff2e", [
					[76, 50, 4],
					[98, 42, 4],
					[122, 50, 4],
				]),
		}),
		// The filled shape gives the mass, and the circles break its smooth outline at the lower
		// sides. In front, three rows lie one above the other from the forehead upwards.
		afro: (color, shade) => ({
			behind: `${path(shade, "M100 2C160 2 176 60 162 100C156 128 140 134 128 132H72C60 134 44 128 38 100C24 60 40 2 100 2Z")}${dots(shade, curlsAround([150, 390], 24, [62, 62, 10]))}`,
			hair: dots(color, [
				...curlsAround([186, 354], 16, [40, 44, 9]),
				...curlsAround([196, 344], 12, [44, 58, 12]),
				...curlsAround([210, 330], 8, [36, 72, 13]),
			]),
		}),
		// The tail hangs at one side behind head and body, while its shine, the second line, is
		// painted later with the front. The band covers the place where the tail starts.
		ponytail: (color, shade) => ({
			behind: path(
				shade,
				"M116 24C150 8 176 36 170 84C168 116 176 136 164 166C152 150 154 126 148 104C142 74 140 48 112 42Z",
			),
			hair:
				path(
					color,
					"M63 86C58 46 78 30 102 30C128 30 143 48 137 88C134 72 122 63 102 61C82 63 68 72 63 88Z",
				) +
				path("#d8576b", "M110 24Q124 22 126 36L116 42Q108 36 110 24Z") +
				shine("M76 54Q88 40 108 38M154 62Q160 88 158 118"),
		}),
		// The darker circle has a radius larger by 4, which leaves a rim around the front one. Its
		// top at y = -2 still falls inside the tile: 1.11 times -2 plus 4 is about 1.8.
		bun: (color, shade) => ({
			behind: `<circle cx="100" cy="20" r="22" fill="${shade}"/>`,
			hair:
				path(
					color,
					"M63 86C58 46 78 30 100 30C122 30 142 46 137 88C134 72 122 63 100 61C78 63 66 72 63 88Z",
				) +
				`<circle cx="100" cy="18" r="18" fill="${color}"/>` +
				shine("M88 14Q98 6 110 12M76 54Q88 40 100 38"),
		}),
		// Each braid is six ellipses, 14 apart and 19 high so that they overlap. They swing 2 to
		// either side, take turns in colour and narrow from 11 to 7.5.
		braids: (color, shade) => ({
			behind: path(shade, "M57 84C50 32 150 32 143 84L142 120H58Z"),
			hair:
				path(color, middlePart) +
				[56, 144]
					.map(
						(x) =>
							[0, 1, 2, 3, 4, 5]
								.map(
									(at) =>
										`<ellipse cx="${x + (at % 2 ? 2 : -2)}" cy="${112 + at * 14}" rx="${11 - at * 0.7}" ry="9.500" fill="${at % 2 ? shade : color}"/>`,
								)
								.join("") +
							`<rect x="${x - 6}" y="190" width="12" height="5" rx="2" fill="#d8576b"/>`,
					)
					.join("") +
				shine("M76 52Q86 42 96 40"),
		}),
		quiff: (color, shade) => ({
			behind: path(shade, "M63 90C58 50 142 50 137 90L134 96H66Z"),
			hair:
				path(
					shade,
					"M62 94C59 70 62 58 70 52L72 68C67 76 65 86 64 94ZM138 94C141 70 138 58 130 52L128 68C133 76 135 86 136 94Z",
				) +
				path(
					color,
					"M65 74C58 38 82 12 114 14C142 14 146 42 136 74C128 63 108 59 92 62C82 64 74 67 65 74Z",
				) +
				shine("M82 40Q94 22 118 24M98 46Q108 32 126 34"),
		}),
		slicked: (color) => ({
			hair:
				path(
					color,
					"M62 94C56 44 76 26 100 26C124 26 144 44 138 94C136 78 126 64 112 60C104 58 92 58 86 61C74 66 65 78 62 94Z",
				) + shine("M74 62Q78 40 98 34M90 50Q96 38 110 34M112 50Q116 42 124 42"),
		}),
		// Written out because `path` takes no opacity, which here lets the skin show through.
		buzz: (color) => ({
			hair: `<path d="M64 84C60 46 80 38 100 38C120 38 140 46 136 84C133 68 126 62 114 60H86C74 62 67 68 64 84Z" fill="${color}" opacity=".72"/>`,
		}),
		shaved: () => ({ hair: shine("M82 68Q92 60 106 62") }),
	};

/** The style, its colour with that in the shade, and who wears it. */
type Tile = [
	style: string,
	color: string,
	shade: string,
	person: Pick<DrawnPerson, "skin" | "backdrop">,
];

const black = ["#2b2220", "#1b1514"] as const;
const brown = ["#6b4430", "#4c2f21"] as const;
const blonde = ["#dcb26c", "#b98d4a"] as const;

/**
 * Styles are picked by a plain string, so the compiler doesn't catch a wrong one; the person would
 * then appear without hair.
 */
const tiles: Readonly<Record<string, Tile>> = {
	bob: ["bob", ...black, { skin: "light", backdrop: "#e8a598" }],
	longWaves: ["longWaves", ...brown, { skin: "tan", backdrop: "#8fb8b0" }],
	straight: ["straight", ...blonde, { skin: "light", backdrop: "#92a8d1" }],
	bangs: ["bangs", ...brown, { skin: "light", backdrop: "#e3c16f" }],
	pixie: ["pixie", ...blonde, { skin: "light", backdrop: "#b6a0cf" }],
	curls: ["curls", ...brown, { skin: "brown", backdrop: "#efb98a" }],
	afro: ["afro", ...black, { skin: "dark", backdrop: "#f0c05a" }],
	ponytail: ["ponytail", ...brown, { skin: "light", backdrop: "#9ccbb2" }],
	bun: ["bun", ...black, { skin: "tan", backdrop: "#e6a3b6" }],
	braids: [
		"braids",
		"#a4562f",
		"#7f3f20",
		{ skin: "light", backdrop: "#a9c27d" },
	],
	quiff: ["quiff", ...brown, { skin: "light", backdrop: "#87aecb" }],
	slicked: ["slicked", ...black, { skin: "tan", backdrop: "#c9b79c" }],
	buzz: ["buzz", ...black, { skin: "brown", backdrop: "#93b7be" }],
	shaved: ["shaved", ...black, { skin: "dark", backdrop: "#d9a441" }],
	platinum: [
		"longWaves",
		"#efe6d2",
		"#cfc3a8",
		{ skin: "light", backdrop: "#8fa3c4" },
	],
	honey: [
		"longWaves",
		"#dda950",
		"#b98434",
		{ skin: "tan", backdrop: "#8dbab0" },
	],
	copper: [
		"longWaves",
		"#cf5f27",
		"#a54617",
		{ skin: "light", backdrop: "#8bb59a" },
	],
	chestnut: [
		"longWaves",
		"#7a4128",
		"#582c19",
		{ skin: "light", backdrop: "#e3c48d" },
	],
	raven: [
		"longWaves",
		"#1f1d24",
		"#121116",
		{ skin: "tan", backdrop: "#d99aa5" },
	],
	silver: [
		"longWaves",
		"#b9bec6",
		"#949aa5",
		{ skin: "brown", backdrop: "#7d8fb3" },
	],
	rose: [
		"longWaves",
		"#ee9db4",
		"#d07a95",
		{ skin: "light", backdrop: "#9cc3cf" },
	],
	ocean: [
		"longWaves",
		"#2f67a8",
		"#1f4a80",
		{ skin: "light", backdrop: "#efc09a" },
	],
};

export function drawTiles(size: number): Promise<Record<string, string>> {
	// The brows take the shade of the hair, except in the tile with the id shaved, which has no
	// hair to match and gets a fixed colour.
	const drawings = Object.entries(tiles).map(
		([id, [style, color, shade, person]]) => [
			id,
			drawnPerson({
				...person,
				...styles[style]?.(color, shade),
				hairColor: id === "shaved" ? "#2b2220" : shade,
			}),
		],
	);
	return drawSvgs(Object.fromEntries(drawings), size);
}
