/** A drawn person, from the chest up, on whom tiles show what no photo at hand shows. */
export interface DrawnPerson {
	skin?: keyof typeof skins;
	/** Behind the tile's person. */
	backdrop: string;
	/** SVG behind the head, on the face, over it, and on the body. */
	behind?: string;
	beard?: string;
	hair?: string;
	clothes?: string;
	look?: Look;
	/** Such as that of the eyebrows. */
	hairColor?: string;
	/** From farther away more of the clothes is seen, from nearby only the face. */
	seen?: keyof typeof places;
}

/** An expression, as lines where it isn't said otherwise. */
interface Look {
	brows?: string;
	mouth?: string;
	/** In place of open ones. */
	eyes?: string;
	/** Opened wide. */
	wide?: boolean;
	/** SVG in place of the mouth's line. */
	filled?: string;
}

const places = {
	farther: "translate(19 -14) scale(.81)",
	usual: "translate(-11 4) scale(1.11)",
	nearby: "translate(-80 -68) scale(1.8)",
} as const;

/** Each with what lies in the shade. */
const skins = {
	light: ["#f3c9ab", "#dfa583", "#d98c7a"],
	tan: ["#d9a077", "#bd8058", "#b8654f"],
	brown: ["#a86f4a", "#8a5535", "#8f4a3a"],
	dark: ["#70452f", "#573322", "#6d3329"],
} as const;

/** Plain ones, for whom it isn't about the hair. */
export const plainHair = {
	short:
		"M63 88C56 44 78 28 102 28C130 28 145 48 137 88C134 72 128 64 118 60C100 64 84 62 74 62C68 68 65 76 63 88Z",
	long: "M60 150C50 96 52 30 100 28C148 30 150 96 140 150C134 150 130 148 128 144C137 112 136 78 124 62C104 66 84 62 76 62C64 78 63 112 72 144C70 148 66 150 60 150Z",
} as const;

const head =
	"M66 82C65 46 135 46 134 82C134 112 120 139 100 139C80 139 66 112 66 82Z";

export function drawnPerson({
	skin = "light",
	backdrop,
	behind = "",
	beard = "",
	hair = "",
	clothes = '<path d="M28 204C30 170 58 163 84 157C92 168 108 168 116 157C142 163 170 170 172 204Z" fill="#3d4a5c"/>',
	look: { brows, mouth, eyes, wide, filled } = {},
	hairColor = "#3a2a20",
	seen = "usual",
}: DrawnPerson): string {
	const [color, shade, lips] = skins[skin];
	const open = `<g fill="${wide ? "#fff" : "none"}"><ellipse cx="84.500" cy="90" rx="6.500" ry="7.500"/><ellipse cx="115.500" cy="90" rx="6.500" ry="7.500"/></g>
<g fill="#2a1d18"><ellipse cx="84.500" cy="90" rx="3.500" ry="4.300"/><ellipse cx="115.500" cy="90" rx="3.500" ry="4.300"/></g>
<g fill="#fff"><circle cx="85.800" cy="88.500" r="1.200"/><circle cx="116.800" cy="88.500" r="1.200"/></g>`;
	const closed = `<path d="${eyes}" fill="none" stroke="#2a1d18" stroke-width="3.200" stroke-linecap="round"/>`;
	const line = `<path d="${mouth ?? "M89 120Q100 128 111 120"}" stroke="${lips}" stroke-width="3.600"/>`;
	return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 200 200" width="192" height="192">
<defs><linearGradient id="back" x2="0" y2="1"><stop stop-color="${backdrop}"/><stop offset="1" stop-color="${backdrop}" stop-opacity=".72"/></linearGradient><clipPath id="face"><path d="${head}"/></clipPath></defs>
<rect width="200" height="200" fill="#fff"/><rect width="200" height="200" fill="url(#back)"/>
<g transform="${places[seen]}">${behind}
<path d="M85 120V160C88 172 112 172 115 160V120Z" fill="${shade}"/>
<path d="M28 204C30 170 58 163 84 157C92 168 108 168 116 157C142 163 170 170 172 204L176 270H24Z" fill="${color}"/>
${clothes}
<ellipse cx="65" cy="92" rx="6" ry="10" fill="${shade}"/><ellipse cx="135" cy="92" rx="6" ry="10" fill="${shade}"/>
<path d="${head}" fill="${color}"/>
<g clip-path="url(#face)"><path d="M112 40C140 60 140 120 108 140H150V40Z" fill="${shade}" opacity=".28"/></g>
${beard}
<g fill="none" stroke-linecap="round"><path d="${brows ?? "M76 80Q84 75 92 79M108 79Q116 75 124 80"}" stroke="${hairColor}" stroke-width="3.4"/>
<path d="M100 92Q96 104 97 107Q100 109.500 104 107" stroke="${shade}" stroke-width="2.600"/>
${filled ? "" : line}</g>${filled ?? ""}
${eyes ? closed : open}
${hair}</g></svg>`;
}

/** Draws SVGs as WebP files in base64, by the same ids. */
export async function drawSvgs(
	drawings: Readonly<Record<string, string>>,
	size: number,
): Promise<Record<string, string>> {
	const drawn: Record<string, string> = {};
	for (const [id, svg] of Object.entries(drawings)) {
		const image = new Image();
		image.src = `data:image/svg+xml,${encodeURIComponent(svg)}`;
		await image.decode();
		const canvas = document.createElement("canvas");
		canvas.width = canvas.height = size;
		canvas.getContext("2d")?.drawImage(image, 0, 0, size, size);
		drawn[id] = canvas.toDataURL("image/webp", 0.85).split(",")[1] ?? "";
	}
	return drawn;
}
