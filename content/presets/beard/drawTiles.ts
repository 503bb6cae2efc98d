import {
	type DrawnPerson,
	drawnPerson,
	drawSvgs,
	plainHair,
} from "../drawnPerson.ts";

const path = (d: string) => `<path d="${d}"/>`;

/** Around the mouth, which stays free. */
const fullShape =
	"M66 92C68 104 72 110 82 109C90 106 95 109 100 110C105 109 110 106 118 109C128 110 132 104 134 92";
const mouth = "M88 117Q100 113 112 117Q110 128 100 128Q90 128 88 117Z";
const full = (end: string) =>
	`<path fill-rule="evenodd" d="${fullShape}${end}Z${mouth}"/>`;
const upperLip = path(
	"M84 117C84 110 94 108 100 111C106 108 116 110 116 117C108 114 104 114 100 115C96 114 92 114 84 117Z",
);

const shapes = {
	stubble: `<g opacity=".34">${full("C134 118 120 139 100 139C80 139 66 118 66 92")}</g>`,
	shortBeard: full("C135 120 121 142 100 142C79 142 65 120 66 92"),
	fullBeard: full("C140 126 126 156 100 156C74 156 60 126 66 92"),
	longBeard: full(
		"C142 132 130 160 112 184Q100 196 88 184C70 160 58 132 66 92",
	),
	goatee: path(
		"M88 128Q100 133 112 128C114 142 108 150 100 150C92 150 86 142 88 128Z",
	),
	circle: `<path fill-rule="evenodd" d="M82 118C84 108 94 108 100 111C106 108 116 108 118 118C120 136 112 146 100 146C88 146 80 136 82 118Z${mouth}"/>`,
	vanDyke:
		upperLip +
		path("M92 129H108C110 142 104 152 100 162C96 152 90 142 92 129Z"),
	chinCurtain: path(
		"M66 90C66 120 80 146 100 146C120 146 134 120 134 90L130 92C128 112 116 131 100 131C84 131 72 112 70 92Z",
	),
	sideburns: path(
		"M65 84L72 86C74 100 80 108 87 114C88 124 84 132 78 130C70 118 65 100 65 84ZM135 84L128 86C126 100 120 108 113 114C112 124 116 132 122 130C130 118 135 100 135 84Z",
	),
	moustache: path(
		"M80 119C82 108 94 106 100 110C106 106 118 108 120 119C110 117 104 115 100 116C96 115 90 117 80 119Z",
	),
	handlebar: path(
		"M100 110C108 106 114 112 122 111C128 110 130 106 128 103C134 106 132 116 122 118C112 119 106 115 100 116C94 115 88 119 78 118C68 116 66 106 72 103C70 106 72 110 78 111C86 112 92 106 100 110Z",
	),
	pencil: path(
		"M86 117Q94 111 100 113Q106 111 114 117Q106 114.500 100 115.500Q94 114.500 86 117Z",
	),
	cleanShaven: "",
};

type Tile = [beard: string, skin: DrawnPerson["skin"], backdrop: string];

const tiles: Readonly<Record<keyof typeof shapes, Tile>> = {
	stubble: ["#3a2a20", "light", "#87aecb"],
	shortBeard: ["#2b2220", "tan", "#e3c16f"],
	fullBeard: ["#6b4430", "light", "#9ccbb2"],
	longBeard: ["#a4562f", "light", "#92a8d1"],
	goatee: ["#1b1514", "dark", "#f0c05a"],
	circle: ["#2b2220", "brown", "#efb98a"],
	vanDyke: ["#4c2f21", "light", "#b6a0cf"],
	chinCurtain: ["#2b2220", "tan", "#a9c27d"],
	sideburns: ["#6b4430", "light", "#e8a598"],
	moustache: ["#2b2220", "tan", "#8fb8b0"],
	handlebar: ["#4c2f21", "light", "#e6a3b6"],
	pencil: ["#1b1514", "brown", "#93b7be"],
	cleanShaven: ["#2b2220", "light", "#c9b79c"],
};

export function drawTiles(size: number): Promise<Record<string, string>> {
	const drawings = Object.entries(tiles).map(
		([id, [color, skin, backdrop]]) => {
			const beard = shapes[id as keyof typeof shapes];
			const svg = drawnPerson({
				skin,
				backdrop,
				hairColor: color,
				beard: `<g fill="${color}">${beard}</g>`,
				hair: `<path d="${plainHair.short}" fill="${color}"/>`,
			});
			return [id, svg];
		},
	);
	return drawSvgs(Object.fromEntries(drawings), size);
}
