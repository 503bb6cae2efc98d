// The animated texts in the order in which they are offered, the best first and each
// unlike its neighbours, as engine/render/text/wordsDesign.ts describes them.

import { edge, fill, glow, ink, paper, plate, shade } from "./paints.mjs";

const pen = (color, stroke, room, outline, grow) =>
	plate(color, "line", room, { pen: stroke, outline, grow });

const arrive = (by, length, change) => ({ by, length, ...change });

export const designs = {
	static: {
		title: "Classic",
		look: {
			paints: [shade(), fill()],
			moves: [
				arrive("word", 0.45, { each: 0.07, within: 0.3, opacity: 0, y: 0.14 }),
			],
		},
	},
	pop: {
		font: "LuckiestGuy",
		look: {
			paints: [
				edge(ink, 0.2, { y: 0.05 }),
				edge(ink, 0.2),
				fill(["#fff07a", "#ffb800"]),
			],
			moves: [
				arrive("letter", 0.6, {
					...{ each: 0.05, within: 0.8, scale: 0, turn: -25, ease: "back" },
				}),
			],
		},
	},
	magazine2: {
		font: "BodoniModa",
		size: 240,
		lineHeight: 1.08,
		words: "A big title\nand what it is about",
		look: {
			findsTitle: true,
			rest: 0.27,
			restType: {
				font: "Jost",
				isThin: true,
				capitals: true,
				spacing: 0.26,
				above: 0.1,
			},
			isMasked: true,
			paints: [shade(0.6, 0.2), fill()],
			moves: [arrive("line", 0.9, { each: 0.25, y: 1.2 })],
		},
	},
	caption: {
		font: "Montserrat",
		size: 130,
		lineHeight: 1.42,
		look: {
			paints: [
				plate("#000000", "line", [0.22, 0.06, 0.06], {
					...{ round: 0.2, opacity: 0.82 },
				}),
				fill(),
			],
			moves: [
				arrive("line", 0.45, {
					...{ each: 0.12, scale: 0.7, opacity: 0, ease: "back" },
				}),
			],
		},
	},
	words: {
		font: "Montserrat",
		look: {
			paints: [edge(ink, 0.14), fill()],
			moves: [
				arrive("word", 0.4, {
					...{ each: 0.16, within: 1.6, scale: 0.3, opacity: 0, ease: "back" },
				}),
			],
		},
	},
	neon: {
		font: "Yellowtail",
		size: 210,
		margin: 0.1,
		look: {
			paints: [
				glow("#ff2d95", 0.32),
				glow("#ff2d95", 0.12),
				edge("#ff8cc6", 0.05),
				fill("#fff0f8"),
			],
			moves: [arrive("all", 0.1, { opacity: 0 })],
			alive: [{ kind: "flicker", by: "all", size: 0.7, period: 0.9 }],
		},
	},
	duo2: {
		font: "Anton",
		size: 270,
		lineHeight: 1.05,
		words: "A big title\nand a few words",
		look: {
			capitals: true,
			findsTitle: true,
			rest: 0.62,
			restType: { font: "Yellowtail", capitals: false, above: 0.04 },
			paints: [shade(0.55, 0.13), fill("#ffffff", { restColor: "#ffd23f" })],
			moves: [
				arrive("word", 0.6, {
					...{ each: 0.12, within: 0.9, scale: 0.6, opacity: 0, ease: "back" },
				}),
			],
		},
	},
	seventies: {
		font: "Shrikhand",
		size: 190,
		lineHeight: 1.2,
		look: {
			paints: [
				edge("#7a2e3a", 0.05, { x: 0.1, y: 0.1 }),
				fill("#7a2e3a", { x: 0.1, y: 0.1 }),
				edge("#d95d39", 0.05, { x: 0.066, y: 0.066 }),
				edge("#f2a541", 0.05, { x: 0.033, y: 0.033 }),
				fill("#fff1d0"),
			],
			moves: [
				arrive("word", 0.9, {
					...{ each: 0.12, within: 0.7, y: 0.9, opacity: 0, ease: "back" },
				}),
			],
			alive: [
				{ kind: "wave", by: "word", size: 0.025, period: 2.4, shift: 0.2 },
			],
		},
	},
	highlight: {
		font: "Poppins",
		look: {
			paints: [
				edge(ink, 0.13),
				fill(),
				fill("#ffd23f", { reveal: { at: 0.3, length: 2 } }),
			],
			moves: [arrive("all", 0.4, { scale: 0.8, opacity: 0, ease: "back" })],
		},
	},
	invitation2: {
		isThin: true,
		font: "GreatVibes",
		size: 240,
		lineHeight: 1.2,
		words: "Anna & Leo\nthe place and the day",
		look: {
			findsTitle: true,
			rest: 0.27,
			restType: { font: "Cinzel", capitals: true, spacing: 0.16, above: 0.02 },
			paints: [
				{ ...shade(0.7, 0.14), reveal: { at: 0, length: 1.8 } },
				fill("#ffffff", {
					restColor: "#f4d58a",
					reveal: { at: 0, length: 1.8 },
				}),
			],
		},
	},
	cutout: {
		font: "Fredoka",
		look: {
			paints: [
				{ color: "#000000", blur: 0.12, opacity: 0.45, outline: 0.3, y: 0.05 },
				edge("#ffffff", 0.3),
				fill("#ff6b5e", {
					colors: ["#ff6b5e", "#2bb5a0", "#ffb02e", "#6c5ce7"],
				}),
			],
			moves: [
				arrive("word", 0.6, {
					...{ each: 0.14, within: 0.9, scale: 0, turn: 12, ease: "back" },
				}),
			],
			alive: [
				{ kind: "swing", by: "word", size: 1.6, period: 1.8, shift: 0.3 },
			],
		},
	},
	handwriting: {
		isThin: true,
		font: "Caveat",
		size: 250,
		lineHeight: 1,
		look: {
			paints: [
				fill("#000000", {
					...{ opacity: 0.35, x: 0.015, y: 0.025 },
					reveal: { at: 0, length: 1.5 },
				}),
				fill("#ffffff", { reveal: { at: 0, length: 1.5 } }),
			],
		},
	},
	poster2: {
		font: "Anton",
		size: 290,
		lineHeight: 1.14,
		look: {
			capitals: true,
			isMasked: true,
			paints: [shade(0.55, 0.13), fill(["#ffffff", "#ffd9a0"])],
			moves: [arrive("word", 0.7, { each: 0.1, within: 0.7, y: 1.1, turn: 6 })],
		},
	},
	vlog2: {
		font: "Fredoka",
		size: 230,
		lineHeight: 1.25,
		words: "My day\nin a few pictures",
		look: {
			findsTitle: true,
			rest: 0.42,
			restType: { above: 0.08 },
			paints: [
				plate("#ffffff00", "line", [0.36, 0.1, 0.1], {
					...{ round: 0.6, restColor: "#ff5f8f" },
					grow: { at: 0.3, length: 0.5 },
				}),
				edge("#ff5f8f", 0.2, { restColor: "#ff5f8f" }),
				fill(),
			],
			moves: [
				arrive("line", 0.6, {
					each: 0.25,
					scale: 0.4,
					opacity: 0,
					ease: "back",
				}),
			],
		},
	},
	tiles: {
		font: "Montserrat",
		size: 150,
		lineHeight: 1.46,
		look: {
			paints: [
				plate("#6c5ce7", "word", [0.09, 0.04, 0.04], {
					round: 0.16,
					colors: ["#6c5ce7", "#ff6b5e", "#1fa68c", "#e58e00"],
				}),
				fill(),
			],
			moves: [
				arrive("word", 0.55, {
					...{ each: 0.15, within: 1.1, scale: 0, turn: -8, ease: "back" },
				}),
			],
		},
	},
	bubble: {
		font: "Fredoka",
		look: {
			paints: [
				edge("#ff5fa2", 0.26, { y: 0.05 }),
				edge("#ff8fc0", 0.26),
				fill(),
			],
			moves: [
				arrive("letter", 0.7, {
					...{ each: 0.05, within: 0.8, y: 0.7, scale: 0.2 },
					...{ opacity: 0, ease: "back" },
				}),
			],
			alive: [
				{ kind: "wave", by: "letter", size: 0.035, period: 1.6, shift: 0.09 },
			],
		},
	},
	cinema: {
		isThin: true,
		font: "Cinzel",
		size: 150,
		lineHeight: 1.35,
		look: {
			capitals: true,
			spacing: 0.08,
			paints: [shade(0.6, 0.2), fill(["#fff4cf", "#d9a441"])],
			moves: [
				arrive("letter", 1.3, {
					...{ each: 0.05, within: 0.8, order: "middle" },
					...{ opacity: 0, scaleX: 0.4 },
				}),
			],
		},
	},
	underline: {
		font: "DMSerifDisplay",
		size: 180,
		lineHeight: 1.3,
		look: {
			isMasked: true,
			paints: [
				plate("#ffffff", "line", [0.02, -1.06, -0.01], {
					grow: { at: 0, each: 0.12, length: 0.6 },
				}),
				fill(),
			],
			moves: [arrive("line", 0.8, { at: 0.25, each: 0.14, y: 1.2 })],
		},
	},
	marker: {
		font: "PermanentMarker",
		size: 170,
		lineHeight: 1.35,
		look: {
			paints: [
				plate("#ffe600", "line", [0.12, -0.38, 0.02], {
					...{ round: 0.08, tilt: -1.2, opacity: 0.95 },
					grow: { at: 0, each: 0.25, length: 0.5 },
				}),
				fill(ink),
			],
			moves: [
				arrive("word", 0.35, { at: 0.2, each: 0.1, within: 0.6, opacity: 0 }),
			],
		},
	},
	slam: {
		font: "ArchivoBlack",
		look: {
			capitals: true,
			paints: [fill(ink, { x: 0.035, y: 0.035 }), fill("#ffffff")],
			moves: [
				arrive("word", 0.32, {
					...{ each: 0.22, within: 1.3, scale: 2.2, opacity: 0, ease: "out" },
				}),
			],
		},
	},
	comic: {
		font: "Bangers",
		size: 240,
		look: {
			capitals: true,
			spacing: 0.02,
			paints: [
				edge("#ffffff", 0.3),
				edge("#1d1a2b", 0.2),
				fill(["#ffe14d", "#ff4d3d"]),
			],
			moves: [
				arrive("all", 0.8, { scale: 0, turn: -14, ease: "elastic" }),
				arrive("letter", 0.3, { each: 0.02, within: 0.3, opacity: 0 }),
			],
		},
	},
	premiere2: {
		isThin: true,
		font: "InstrumentSerif",
		size: 250,
		lineHeight: 1.05,
		words: "The title\na film by me",
		look: {
			findsTitle: true,
			rest: 0.26,
			restType: {
				font: "SpaceMono",
				capitals: true,
				spacing: 0.12,
				above: 0.12,
			},
			paints: [shade(0.6, 0.2), fill(paper, { restColor: "#ffdf8e" })],
			moves: [
				arrive("letter", 1.2, {
					...{
						each: 0.04,
						within: 1,
						order: "middle",
						opacity: 0,
						scale: 1.25,
					},
				}),
			],
		},
	},
	circled: {
		font: "Caveat",
		size: 250,
		lineHeight: 0.95,
		margin: 0.12,
		look: {
			paints: [
				shade(0.4),
				plate("#ff5c5c", "all", [0.35, 0.08, 0.12], {
					...{ pen: "circle", outline: 0.055 },
					grow: { at: 0.6, length: 1.1 },
				}),
				fill(),
			],
			moves: [arrive("word", 0.5, { each: 0.1, within: 0.6, opacity: 0 })],
		},
	},
	rise2: {
		font: "Outfit",
		look: {
			isMasked: true,
			paints: [shade(0.5, 0.13), fill()],
			moves: [arrive("letter", 0.7, { each: 0.035, within: 0.7, y: 1.15 })],
		},
	},
	lowerThird2: {
		font: "Montserrat",
		size: 130,
		lineHeight: 1.3,
		words: "Your name\nWhat you do",
		look: {
			align: "start",
			findsTitle: true,
			rest: 0.55,
			isMasked: true,
			paints: [
				plate("#ffffff", "all", [0.3, 0.12, 0.12], {
					grow: { at: 0, length: 0.6 },
				}),
				fill("#17151f", { restColor: "#e4572e" }),
			],
			moves: [arrive("line", 0.7, { at: 0.3, each: 0.12, y: 1.2 })],
		},
	},
	banner: {
		font: "Poppins",
		size: 170,
		lineHeight: 1.3,
		look: {
			isMasked: true,
			paints: [
				plate("#ffd23f", "all", [0.28, 0.12, 0.12], {
					...{ round: 0.22, grow: { at: 0, length: 0.6 } },
				}),
				fill(ink),
			],
			moves: [
				arrive("word", 0.6, { at: 0.25, each: 0.07, within: 0.6, y: 1.2 }),
			],
		},
	},
	postcard: {
		font: "Pacifico",
		size: 190,
		lineHeight: 1.3,
		look: {
			paints: [
				fill("#ff6b5e", { x: 0.045, y: 0.045 }),
				edge("#ff6b5e", 0.05, { x: 0.045, y: 0.045 }),
				fill("#ffffff"),
			],
			moves: [
				arrive("word", 0.9, {
					...{ each: 0.16, within: 0.8, scale: 0.4, turn: -10 },
					...{ opacity: 0, ease: "back" },
				}),
			],
		},
	},
	vogue2: {
		title: "Catwalk",
		font: "BodoniModa",
		lineHeight: 1.05,
		look: {
			paints: [shade(0.65), fill()],
			moves: [
				arrive("line", 0.9, {
					...{ each: 0.12, x: 1.6, alternate: true, opacity: 0 },
				}),
			],
		},
	},
	wave: {
		font: "Fredoka",
		look: {
			paints: [edge("#ffffff", 0.2), fill(["#22b8f0", "#5b5bf5"])],
			moves: [arrive("letter", 0.4, { each: 0.04, within: 0.6, opacity: 0 })],
			alive: [
				{ kind: "wave", by: "letter", size: 0.09, period: 1.3, shift: 0.1 },
			],
		},
	},
	place2: {
		font: "Jost",
		size: 150,
		lineHeight: 1.25,
		words: "The place\nand the day",
		look: {
			align: "start",
			findsTitle: true,
			rest: 0.5,
			paints: [
				shade(0.45),
				plate("#ffd23f", "all", [0.26, -0.06, -0.04], { strip: 0.07 }),
				fill("#ffffff", { restColor: "#ffe08a" }),
			],
			moves: [arrive("line", 0.8, { each: 0.18, x: -0.6, opacity: 0 })],
		},
	},
	neonFrame2: {
		font: "Jost",
		size: 140,
		margin: 0.13,
		look: {
			capitals: true,
			spacing: 0.05,
			paints: [
				plate("#39ff88", "all", [0.34, 0.14, 0.14], {
					...{ round: 0.25, outline: 0.05, blur: 0.22 },
				}),
				plate("#c9ffdf", "all", [0.34, 0.14, 0.14], {
					...{ round: 0.25, outline: 0.028 },
				}),
				glow("#3a1702", 0.16, 0.8),
				glow("#ff9d2f", 0.24),
				fill("#fff3df"),
			],
			moves: [arrive("word", 0.1, { each: 0.25, within: 1, opacity: 0 })],
			alive: [{ kind: "flicker", by: "word", size: 0.25, period: 1.2 }],
		},
	},
	typewriter2: {
		font: "SpaceMono",
		size: 150,
		lineHeight: 1.3,
		look: {
			paints: [shade(0.75), fill()],
			moves: [arrive("letter", 0.02, { each: 0.07, within: 2, opacity: 0 })],
		},
	},
	echo: {
		font: "Syne",
		look: {
			paints: [
				fill("#ff3f81", { x: 0.05, y: 0.05 }),
				fill("#29d3f2", { x: -0.05, y: -0.04 }),
				fill(),
			],
			moves: [
				arrive("letter", 0.7, {
					...{ each: 0.03, within: 0.5, x: -0.8, opacity: 0 },
				}),
			],
		},
	},
	fade: {
		font: "Outfit",
		look: {
			paints: [shade(0.4), fill()],
			moves: [
				arrive("word", 0.9, { each: 0.16, within: 1, opacity: 0, y: 0.18 }),
			],
		},
	},
	note: {
		font: "AmaticSC",
		size: 250,
		lineHeight: 1.15,
		look: {
			paints: [
				shade(0.45),
				pen("#ffd23f", "scribble", [0.05, -1.02, 0.14], 0.035, {
					...{ at: 0.7, each: 0.2, length: 0.9 },
				}),
				fill(),
			],
			moves: [
				arrive("letter", 0.3, { each: 0.04, within: 0.8, opacity: 0, y: 0.1 }),
			],
		},
	},
	future2: {
		font: "Oxanium",
		size: 150,
		look: {
			capitals: true,
			paints: [
				glow("#06384f", 0.12, 0.9),
				glow("#35e0ff", 0.2, 0.9),
				fill(["#ffffff", "#b4eeff"]),
			],
			moves: [
				arrive("letter", 0.5, {
					...{ each: 0.03, within: 0.6, order: "mixed", scaleY: 0, opacity: 0 },
				}),
			],
			alive: [{ kind: "flicker", by: "all", size: 0.2, period: 1.6, at: 1.2 }],
		},
	},
	arcade: {
		font: "PixelifySans",
		look: {
			paints: [
				fill("#2a1a5e", { x: 0.07, y: 0.07 }),
				fill(["#8cf5ff", "#37a2ff"]),
			],
			moves: [
				arrive("letter", 0.45, {
					...{ each: 0.06, within: 1, y: -1.2, opacity: 0, ease: "bounce" },
				}),
			],
		},
	},
	ribbon: {
		font: "Oswald",
		size: 170,
		lineHeight: 1.5,
		look: {
			capitals: true,
			paints: [
				plate("#d7263d", "line", [0.24, 0.06, 0.06], {
					...{ tilt: -2, grow: { at: 0, each: 0.12, length: 0.5 } },
				}),
				fill(),
			],
			moves: [
				arrive("line", 0.6, { at: 0.2, each: 0.12, x: -0.8, opacity: 0 }),
			],
		},
	},
	spaced2: {
		isThin: true,
		font: "Jost",
		size: 120,
		lineHeight: 1.5,
		look: {
			capitals: true,
			spacing: 0.28,
			paints: [shade(0.7, 0.22), fill()],
			moves: [
				arrive("letter", 1.1, {
					...{ each: 0.05, within: 0.9, order: "mixed", opacity: 0 },
				}),
			],
		},
	},
	glitch2: {
		font: "SpaceGrotesk",
		look: {
			capitals: true,
			paints: [
				shade(0.5, 0.13),
				fill("#00f0ff", {
					...{
						x: -0.06,
						seen: [
							[0, 0.12],
							[0.2, 0.5],
							[1.3, 1.42],
							[2.2, 2.3],
						],
					},
				}),
				fill("#ff2a6d", {
					...{
						x: 0.06,
						seen: [
							[0, 0.3],
							[0.42, 0.55],
							[1.34, 1.48],
							[2.2, 2.34],
						],
					},
				}),
				fill(),
			],
			moves: [
				arrive("letter", 0.3, {
					...{ each: 0.03, within: 0.4, order: "mixed" },
					...{ y: 0.5, alternate: true, opacity: 0, ease: "none" },
				}),
			],
		},
	},
	quote: {
		isThin: true,
		font: "Playfair",
		size: 130,
		lineHeight: 1.3,
		margin: 0.1,
		height: 560,
		look: {
			paints: [
				shade(0.45),
				{ color: "#ffd98a", sign: { text: "“", size: 1.9 } },
				fill(paper),
			],
			moves: [
				arrive("word", 0.8, { each: 0.09, within: 1.2, opacity: 0, y: 0.2 }),
			],
		},
	},
	parade: {
		font: "Lexend",
		look: {
			paints: [
				edge(ink, 0.13),
				fill("#ffffff", {
					colors: ["#ffffff", "#ffd23f", "#7df0c8", "#ff9ecb"],
				}),
			],
			moves: [
				arrive("word", 0.7, {
					...{ each: 0.13, within: 1, x: 1.5, skew: 30, opacity: 0 },
					...{ ease: "back" },
				}),
			],
		},
	},
	blocks: {
		font: "Bungee",
		size: 180,
		look: {
			capitals: true,
			paints: [
				...[0.1, 0.08, 0.06, 0.04, 0.02].map((away) =>
					fill("#0f6b5c", { x: away, y: away }),
				),
				fill("#7df0c8"),
			],
			moves: [arrive("letter", 0.5, { each: 0.04, within: 0.7, scaleY: 0 })],
		},
	},
	glass: {
		font: "Outfit",
		size: 130,
		lineHeight: 1.3,
		words: "Your name\nWhat you do",
		look: {
			rest: 0.56,
			paints: [
				plate("#ffffff", "all", [0.4, 0.16, 0.16], {
					...{ round: 0.5, opacity: 0.26 },
				}),
				plate("#ffffff", "all", [0.4, 0.16, 0.16], {
					...{ round: 0.5, opacity: 0.7, outline: 0.018 },
				}),
				shade(0.35),
				fill(),
			],
			moves: [arrive("all", 0.8, { scale: 0.7, opacity: 0, ease: "back" })],
		},
	},
	news2: {
		font: "Oswald",
		size: 140,
		lineHeight: 1.5,
		words: "The headline\nand what it is about",
		look: {
			align: "start",
			findsTitle: true,
			rest: 0.62,
			paints: [
				plate("#c8102e", "line", [0.2, 0.05, 0.05], {
					...{ restColor: "#12233f", grow: { at: 0, each: 0.15, length: 0.5 } },
				}),
				fill(),
			],
			moves: [
				arrive("line", 0.5, { at: 0.3, each: 0.15, x: -0.5, opacity: 0 }),
			],
		},
	},
	signature2: {
		isThin: true,
		font: "MonteCarlo",
		size: 230,
		lineHeight: 1.1,
		look: {
			paints: [
				{ ...shade(0.75, 0.12), reveal: { at: 0, length: 1.7 } },
				fill("#ffffff", { reveal: { at: 0, length: 1.7 } }),
			],
			moves: [arrive("all", 0.5, { opacity: 0 })],
		},
	},
	heartbeat2: {
		font: "Gloock",
		margin: 0.1,
		look: {
			paints: [edge("#ffffff", 0.16), fill("#ff4d6d")],
			moves: [arrive("all", 0.5, { scale: 0.7, opacity: 0, ease: "back" })],
			alive: [{ kind: "beat", by: "all", size: 0.09, period: 0.9, at: 0.6 }],
		},
	},
	neonTube2: {
		font: "Poppins",
		size: 170,
		margin: 0.1,
		look: {
			capitals: true,
			spacing: 0.06,
			paints: [
				glow("#012236", 0.2, 0.9),
				glow("#00c2ff", 0.28),
				edge("#00c2ff", 0.07),
				edge("#f2fcff", 0.034),
			],
			moves: [
				arrive("letter", 0.12, {
					...{ each: 0.09, within: 1.1, order: "mixed", opacity: 0 },
				}),
			],
		},
	},
	letter: {
		isThin: true,
		font: "SpecialElite",
		size: 130,
		lineHeight: 1.35,
		look: {
			paints: [
				plate("#f6efdf", "all", [0.34, 0.2, 0.2], { tilt: -1 }),
				fill("#2e2a26"),
			],
			moves: [
				arrive("letter", 0.02, { each: 0.06, within: 2, opacity: 0, at: 0.2 }),
			],
		},
	},
	flip: {
		font: "BricolageGrotesque",
		look: {
			paints: [shade(0.5), fill(["#ffffff", "#ffd6e7"])],
			moves: [
				arrive("letter", 0.7, {
					...{ each: 0.05, within: 0.9, scaleY: -1, opacity: 0, ease: "back" },
				}),
			],
		},
	},
	scatter: {
		font: "BebasNeue",
		size: 280,
		lineHeight: 1,
		look: {
			capitals: true,
			paints: [shade(0.4), fill()],
			moves: [
				arrive("letter", 0.9, {
					...{ each: 0.03, within: 0.5, order: "mixed", y: 1.4, x: 0.5 },
					...{ turn: 70, alternate: true, opacity: 0 },
				}),
			],
		},
	},
	chalk2: {
		isThin: true,
		font: "ShadowsIntoLight",
		size: 190,
		lineHeight: 1.25,
		look: {
			paints: [
				{ ...shade(0.7, 0.12), reveal: { at: 0, length: 1.3 } },
				fill("#fbf8ee", { reveal: { at: 0, length: 1.3 } }),
			],
			alive: [{ kind: "shake", by: "letter", size: 0.02, period: 0.14 }],
		},
	},
	whisper2: {
		isThin: true,
		font: "InstrumentSerif",
		look: {
			paints: [shade(0.7), fill(paper)],
			moves: [
				arrive("letter", 1.4, {
					...{ each: 0.04, within: 0.8, opacity: 0, scale: 1.35 },
				}),
			],
		},
	},
	ticket: {
		font: "SpaceMono",
		size: 130,
		lineHeight: 1.4,
		look: {
			paints: [
				plate(paper, "all", [0.35, 0.22, 0.22], { round: 0.1 }),
				plate("#e4572e", "all", [0.22, 0.1, 0.1], {
					...{ round: 0.05, outline: 0.025 },
				}),
				fill("#2b2a33"),
			],
			moves: [
				arrive("all", 0.7, { y: 0.8, turn: -5, opacity: 0, ease: "back" }),
			],
		},
	},
	verse: {
		isThin: true,
		font: "CormorantGaramond",
		size: 150,
		lineHeight: 1.2,
		look: {
			paints: [shade(0.5), fill()],
			moves: [
				arrive("line", 1.1, { each: 0.3, within: 1.2, opacity: 0, y: 0.3 }),
			],
		},
	},
};
