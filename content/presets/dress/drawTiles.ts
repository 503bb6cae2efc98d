/*
 * Paints a tile for each set of clothes: a drawn person who wears it, as an SVG that is then
 * turned into a WebP file. Small helpers write paths and lines as SVG text, and a table stacks
 * them into clothes, where what comes later covers what came before. A second table says who wears
 * what, and its entries decide which tiles there are. `drawTiles` joins the two by id, adds the
 * hair and hands all drawings over at once.
 */
import { type DrawnPerson, drawnPerson, drawSvgs } from "../drawnPerson.ts";

/**
 * `more` goes into the tag as it is, so it has to be whole attributes, such as a stroke with its
 * width.
 */
const path = (color: string, d: string, more = "") =>
	`<path d="${d}" fill="${color}" ${more}/>`;
const line = (color: string, d: string, width = 2) =>
	`<path d="${d}" fill="none" stroke="${color}" stroke-width="${width}" stroke-linecap="round"/>`;

/** From shoulder to shoulder, with a round neck. */
const top =
	"M18 270C16 190 34 168 60 161L82 156C88 176 112 176 118 156L140 161C166 168 184 190 182 270Z";
/**
 * Two upright lines that part the sleeves from the body, 48 from either edge of the 200 wide
 * drawing.
 */
const sleeves = "M48 200V270M152 200V270";
/** The two sides of a jacket, open over what is below. */
const jacket = (color: string, shade: string) =>
	path(
		color,
		"M18 270C16 190 34 168 60 161L80 155L98 232V270ZM182 270C184 190 166 168 140 161L120 155L102 232V270Z",
	) + line(shade, sleeves);
/**
 * Both sides mirror each other around x = 100, so a point moved on one side needs its twin moved
 * too: 78 goes with 122, 66 with 134.
 */
const lapels = (color: string) =>
	path(
		color,
		"M78 154L66 172L78 180L72 188L97 230L88 176ZM122 154L134 172L122 180L128 188L103 230L112 176Z",
	);
const collar = (color: string, edge: string) =>
	path(
		color,
		"M83 152L74 162L90 184L100 172L110 184L126 162L117 152L100 170Z",
		`stroke="${edge}" stroke-width="1.500"`,
	);

/**
 * The order within an entry is the order of painting: in the suit, shirt, tie and collar come
 * before the jacket, whose open front leaves them in sight, and the lapels lie on the jacket.
 * Dresses with bare shoulders leave out `top`, since skin is already painted below the clothes.
 * Shapes run down to y = 270 although the drawing is 200 high: seen from farther away it is scaled
 * by .81 and moved up by 14, so the tile's lower edge lies at about y = 264.
 */
const clothes = {
	suit:
		path("#fbfbfb", top) +
		path("#8c2f3d", "M95 174H105L103 184L109 226L100 238L91 226L97 184Z") +
		collar("#fff", "#d4d8de") +
		jacket("#28385c", "#1b2743") +
		lapels("#334670"),
	tuxedo:
		path("#fbfbfb", top) +
		collar("#fff", "#d4d8de") +
		`<g fill="#3a3a3f"><circle cx="100" cy="200" r="2.500"/><circle cx="100" cy="216" r="2.500"/></g>` +
		jacket("#1c1c21", "#000") +
		lapels("#3b3b44") +
		path("#111", "M100 176L84 167V187ZM100 176L116 167V187Z"),
	blazer:
		path("#202024", top) +
		jacket("#f4f1ea", "#d5cfc2") +
		lapels("#fffdf8") +
		line("#d5cfc2", "M88 176L97 230M112 176L103 230", 1.5),
	littleBlack:
		path(
			"#1d1c22",
			"M52 270C56 236 48 214 60 200C74 190 90 194 100 204C110 194 126 190 140 200C152 214 144 236 148 270Z",
		) + line("#1d1c22", "M66 198L70 160M134 198L130 160", 4),
	gown:
		path(
			"#b8232f",
			"M46 270C54 236 44 222 54 204C70 190 88 194 100 206C112 194 130 190 146 204C156 222 146 236 154 270Z",
		) + line("#e04a52", "M76 206Q82 234 74 266M120 206Q118 236 128 266", 3),
	wedding:
		path("#f7f3ec", top) +
		path(
			"#fffdfa",
			"M48 270C54 236 46 220 58 204C74 194 90 198 100 208C110 198 126 194 142 204C154 220 146 236 152 270Z",
		) +
		`<g fill="none" stroke="#d9cfc0" stroke-width="1.400">${[40, 56, 72, 128, 144, 160].map((x) => `<circle cx="${x}" cy="${188 + Math.abs(x - 100) / 8}" r="6"/><circle cx="${x}" cy="${206 + Math.abs(x - 100) / 4}" r="6"/>`).join("")}</g>`,
	whiteShirt:
		path("#fafafa", top) +
		collar("#fff", "#cfd4db") +
		line("#cfd4db", "M100 186V270") +
		line("#cfd4db", sleeves) +
		`<g fill="#b9c0ca"><circle cx="104" cy="204" r="2"/><circle cx="104" cy="224" r="2"/></g>`,
	turtleneck:
		path("#26262b", top) +
		path("#303036", "M82 136Q100 146 118 136L121 166Q100 178 79 166Z") +
		line("#17171a", "M81 152Q100 162 119 152") +
		line("#17171a", sleeves),
	sweater:
		path("#efe4cf", top) +
		line("#d3c4a6", "M82 158Q100 182 118 158", 6) +
		line(
			"#d3c4a6",
			[76, 100, 124]
				.map(
					(x) =>
						`M${x - 5} 186q10 8 0 16q-10 8 0 16q10 8 0 16M${x + 5} 186q-10 8 0 16q10 8 0 16q-10 8 0 16`,
				)
				.join(""),
			2.2,
		) +
		line("#d3c4a6", sleeves),
	hoodie:
		path("#a7adb6", top) +
		path(
			"#8d949f",
			"M70 154C62 172 82 192 100 194C118 192 138 172 130 154L118 150C122 166 108 176 100 178C92 176 78 166 82 150Z",
		) +
		line("#f2f4f7", "M90 188L87 220M110 188L113 220", 3) +
		line("#8d949f", sleeves),
	denim:
		path("#fafafa", top) +
		jacket("#4d78a8", "#34587f") +
		path(
			"#5c89bb",
			"M80 152L62 166L84 190L96 178ZM120 152L138 166L116 190L104 178Z",
			'stroke="#34587f" stroke-width="1.500"',
		) +
		line("#e0b36a", "M56 206H84M116 206H144", 1.6) +
		`<g fill="#e0b36a"><circle cx="93" cy="212" r="2"/><circle cx="95" cy="232" r="2"/></g>`,
	leather:
		path("#9b9fa6", top) +
		jacket("#232327", "#0d0d0f") +
		path(
			"#34343a",
			"M80 152L58 170L82 182L74 194L96 222L88 176ZM120 152L142 170L118 182L126 194L104 222L112 176Z",
		) +
		line("#c9ccd2", "M97 226V262M52 214L66 208M134 208L148 214", 2),
	trench:
		path("#f5efe4", top) +
		jacket("#c8a87a", "#a5875c") +
		path(
			"#d6b98d",
			"M80 150L54 166L80 186L72 196L97 232L88 176ZM120 150L146 166L120 186L128 196L103 232L112 176Z",
			'stroke="#a5875c" stroke-width="1.300"',
		) +
		`<g fill="#6e5636"><circle cx="84" cy="234" r="2.600"/><circle cx="116" cy="234" r="2.600"/></g>`,
	summer:
		path(
			"#f5cf55",
			"M48 270C54 236 46 216 58 200C74 190 90 194 100 200C110 194 126 190 142 200C154 216 146 236 152 270Z",
		) +
		line("#f5cf55", "M66 200L70 160M134 200L130 160", 8) +
		`<g fill="#fffdf2">${[
			[70, 212],
			[92, 222],
			[114, 210],
			[132, 224],
			[78, 238],
			[106, 242],
			[126, 248],
			[62, 252],
		]
			.map(([x, y]) => `<circle cx="${x}" cy="${y}" r="4"/>`)
			.join("")}</g>`,
	striped: `<clipPath id="top">${path("#000", top)}</clipPath>${path("#faf8f2", top)}<g clip-path="url(#top)">${line("#2c3e66", [178, 190, 202, 214, 226, 238, 250].map((y) => `M10 ${y}Q100 ${y + 12} 190 ${y}`).join(""), 3.4)}</g>`,
};

/**
 * Both tables have the same keys, so this also names an entry of `clothes`.
 */
type Look = keyof typeof wearers;

/**
 * The hair's colour, then its shade. `as const` keeps these pairs at a length of two, without
 * which they could not be spread into a `Wearer`.
 */
const black = ["#2b2220", "#1b1514"] as const;
const brown = ["#6b4430", "#4c2f21"] as const;
const blonde = ["#dcb26c", "#b98d4a"] as const;
const long = "long";
const short = "short";

type Wearer = [
	length: "long" | "short",
	color: string,
	shade: string,
	skin: DrawnPerson["skin"],
	backdrop: string,
];

/**
 * The type asks for a wearer for every key of `clothes`, so new clothes don't compile until
 * somebody wears them. A spread pair fills two places: suit becomes short, #6b4430, #4c2f21, light
 * and #c9b79c.
 */
const wearers: Readonly<Record<keyof typeof clothes, Wearer>> = {
	suit: [short, ...brown, "light", "#c9b79c"],
	tuxedo: [short, ...black, "brown", "#e3c16f"],
	blazer: [long, ...black, "tan", "#8fb8b0"],
	littleBlack: [long, ...brown, "light", "#e8a598"],
	gown: [long, ...black, "brown", "#efb98a"],
	wedding: [long, ...blonde, "light", "#9ab4c9"],
	whiteShirt: [short, ...black, "tan", "#87aecb"],
	turtleneck: [short, ...blonde, "light", "#b6a0cf"],
	sweater: [long, "#a4562f", "#7f3f20", "light", "#7fa58e"],
	hoodie: [short, ...black, "dark", "#f0c05a"],
	denim: [long, ...blonde, "light", "#e6b9a3"],
	leather: [short, ...brown, "light", "#d98c7a"],
	trench: [long, ...brown, "tan", "#93a9be"],
	summer: [long, ...black, "dark", "#7dbcae"],
	striped: [short, ...black, "light", "#e8a0a0"],
};

const hairs = {
	short: (color: string) => ({
		hair: path(
			color,
			"M63 88C56 44 78 28 102 28C130 28 145 48 137 88C134 72 128 64 118 60C100 64 84 62 74 62C68 68 65 76 63 88Z",
		),
	}),
	// The part behind is painted before neck and body and so falls behind the shoulders; the other
	// comes last, over the forehead.
	long: (color: string, shade: string) => ({
		behind: path(
			shade,
			"M56 84C52 32 148 32 144 84C148 110 154 130 148 152C136 160 122 154 118 146H82C78 154 64 160 52 152C46 130 52 110 56 84Z",
		),
		hair: path(
			color,
			"M61 94C54 48 76 30 100 31C124 30 146 48 139 94C137 76 124 62 101 48C78 62 64 76 61 94Z",
		),
	}),
};

export function drawTiles(size: number): Promise<Record<string, string>> {
	const drawings = Object.entries(wearers).map(
		([id, [length, color, shade, skin, backdrop]]) => {
			// `hairColor` reaches the brows alone, which here get the darker shade; the hair
			// brings its colour along in its own SVG.
			const svg = drawnPerson({
				skin,
				backdrop,
				hairColor: shade,
				clothes: clothes[id as Look],
				seen: "farther",
				...hairs[length](color, shade),
			});
			return [id, svg];
		},
	);
	return drawSvgs(Object.fromEntries(drawings), size);
}
