// Writes the styles and effects of texts on photos: `node content/photoTexts/makeStyles.mjs`.
import { writeFileSync } from "node:fs";

const folder = "content/shipped/packages/gui_editor/assets/text_overlay";

/** "#rrggbb" as subtitles write it. */
const subtitleColor = (color) =>
	`&H00${color.slice(5, 7)}${color.slice(3, 5)}${color.slice(1, 3)}`.toUpperCase();

/** A font with its colour, and perhaps an outline. */
const styles = {
	Lexend: ["#ffffff"],
	Anton: ["#ffffff"],
	Pacifico: ["#ffffff", "#ff6b5e"],
	Bangers: ["#ffe14d", "#1d1a2b"],
	Playfair: ["#ffffff"],
	Caveat: ["#ffffff"],
	BebasNeue: ["#ffffff"],
	Fredoka: ["#ffffff", "#ff5fa2"],
	DMSerifDisplay: ["#fff4d6"],
	PermanentMarker: ["#ffffff"],
	Montserrat: ["#ffffff"],
	LuckiestGuy: ["#ffffff", "#2a2140"],
	GreatVibes: ["#ffffff"],
	Cinzel: ["#f4d58a"],
	Shrikhand: ["#ffcf5c", "#7a2e3a"],
	Yellowtail: ["#ff9ecb"],
	Oswald: ["#ffffff"],
	AmaticSC: ["#ffffff"],
	SpecialElite: ["#fffaf0"],
	Bungee: ["#7df0c8", "#0f4c42"],
	MonteCarlo: ["#ffffff"],
	PixelifySans: ["#8cf5ff", "#1c2f6b"],
	InstrumentSerif: ["#ffffff"],
	ShadowsIntoLight: ["#ffffff"],
	Syne: ["#ffffff"],
	BodoniModa: ["#ffffff"],
	Cairo: ["#ffffff"],
	Rubik: ["#ffffff"],
	NotoSansSC: ["#ffffff"],
	MPLUSRounded1c: ["#ffffff"],
	NotoSansKR: ["#ffffff"],
};

/** Written for letters that are 100 pixels high. */
const effects = {
	None: "",
	Shadow: "{\\shad3\\4c&H000000&\\blur4}",
	Outline: "{\\bord5\\3c&H000000&}",
	"White outline": "{\\1c&H2B2A33&\\bord6\\3c&HFFFFFF&}",
	Sticker: "{\\1c&HF55B5B&\\bord9\\3c&HFFFFFF&\\shad3\\4c&H303030&\\blur5}",
	Retro: "{\\shad6\\4c&H5E6BFF&\\blur0}",
	Glow: "{\\shad0\\4c&HFFFFFF&\\blur18}",
	"Pink neon":
		"{\\1c&HF8F0FF&\\bord1.5\\3c&HC68CFF&\\shad0\\4c&H952DFF&\\blur22}",
	"Blue neon":
		"{\\1c&HFFFBF0&\\bord1.5\\3c&HFFD28C&\\shad0\\4c&HFF8A00&\\blur22}",
	Sunny: "{\\1c&H4DE1FF&\\bord4\\3c&H2B1A1D&}",
	Mint: "{\\1c&HC8F07D&\\bord4\\3c&H424C0F&}",
	Coral: "{\\1c&H5E6BFF&\\bord5\\3c&HFFFFFF&}",
	Night: "{\\1c&H331F17&\\shad0\\4c&HFFFFFF&\\blur14}",
	Hollow: "{\\1a&HFF&\\bord2.5\\3c&HFFFFFF&}",
};

writeFileSync(
	`${folder}/styles.json`,
	`${JSON.stringify(
		{
			styles: Object.entries(styles).map(([name, [color, outline]], id) => ({
				...{ id, name },
				values: {
					Fontname: name,
					PrimaryColour: subtitleColor(color),
					...(outline && { OutlineColour: subtitleColor(outline) }),
				},
			})),
		},
		null,
		"\t",
	)}\n`,
);
writeFileSync(
	`${folder}/effect.json`,
	`${JSON.stringify(
		{
			effects: Object.entries(effects).map(([name, code], place) => ({
				// 1 and 16 stand for effects that are offered no more.
				id: place ? place + 1 : 0,
				...{ name, code },
			})),
		},
		null,
		"\t",
	)}\n`,
);
