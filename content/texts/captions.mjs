// How captions look and follow the voice, in the order in which they are offered. They are
// designs like the animated texts, in a wide and low area.
import { edge, fill, glow, ink, plate, shade } from "./paints.mjs";

const area = { width: 1000, height: 340, margin: 0.03 };
const notSaid = ["coming", "past"];
const heard = ["past", "now"];

const caption = (design) => ({
	...area,
	size: 122,
	lineHeight: 1.12,
	...design,
});

export const captions = {
	highlight: caption({
		font: "Montserrat",
		look: {
			paints: [
				shade(0.5, 0.12),
				edge("#000000", 0.2),
				fill("#ffffff", { saying: notSaid }),
				fill("#ffe14d", { saying: ["now"] }),
			],
			said: { scale: 1.08, length: 0.14 },
		},
	}),
	blocks: caption({
		font: "Poppins",
		size: 112,
		lineHeight: 1.3,
		look: {
			paints: [
				shade(0.6, 0.1),
				edge("#000000", 0.14),
				plate("#7b3ff2", "word", [0.13, -0.02, 0], {
					...{ round: 0.2, glideSec: 0.14, saying: ["now"] },
				}),
				fill(),
			],
		},
	}),
	pop: caption({
		font: "LuckiestGuy",
		size: 132,
		look: {
			capitals: true,
			paints: [
				edge(ink, 0.24, { y: 0.05 }),
				edge(ink, 0.24),
				fill("#ffffff", { saying: notSaid }),
				fill(["#fff07a", "#ffb800"], { saying: ["now"] }),
			],
			moves: [
				{
					...{ by: "word", length: 0.28, isWithVoice: true },
					...{ scale: 0.4, opacity: 0, ease: "back" },
				},
			],
		},
	}),
	slam: caption({
		font: "Anton",
		size: 250,
		look: {
			capitals: true,
			isWordByWord: true,
			paints: [
				shade(0.6, 0.12),
				edge("#000000", 0.1),
				fill(["#ffffff", "#ffe9a8"]),
			],
			moves: [{ by: "all", length: 0.16, scale: 1.35, opacity: 0.2 }],
		},
	}),
	underline: caption({
		font: "Outfit",
		lineHeight: 1.3,
		look: {
			paints: [
				shade(0.75, 0.14),
				edge("#000000", 0.12, { opacity: 0.8 }),
				plate("#ff4d5e", "word", [0.02, -1.05, 0.06], {
					...{ round: 0.06, glideSec: 0.16, saying: ["now"] },
				}),
				fill(),
			],
		},
	}),
	wave: caption({
		font: "Fredoka",
		size: 128,
		look: {
			paints: [
				edge("#1b1464", 0.26, { y: 0.04 }),
				edge("#1b1464", 0.26),
				fill(),
				fill(["#5ff5ff", "#1fb6ff"], { reveal: "voice" }),
			],
			said: { y: -0.06, length: 0.18 },
		},
	}),
	marker: caption({
		font: "Poppins",
		size: 112,
		lineHeight: 1.3,
		margin: 0.05,
		look: {
			paints: [
				plate("#ffffff", "line", [0.24, 0.05, 0.05], { round: 0.16 }),
				plate("#ffe14d", "word", [0.07, -0.1, -0.04], {
					...{ round: 0.08, tilt: -1, saying: ["now"] },
				}),
				fill(ink),
			],
			moves: [{ by: "all", length: 0.16, scale: 0.92, opacity: 0 }],
		},
	}),
	classic: caption({
		font: "Lexend",
		size: 100,
		margin: 0.05,
		lineHeight: 1.42,
		isThin: true,
		look: {
			paints: [
				plate("#000000", "line", [0.26, 0.08, 0.08], {
					...{ round: 0.2, opacity: 0.72 },
				}),
				fill("#ffffff", { saying: heard }),
				fill("#ffffff", { opacity: 0.55, saying: ["coming"] }),
			],
		},
	}),
	neon: caption({
		font: "Montserrat",
		size: 118,
		look: {
			paints: [
				shade(0.9, 0.18),
				glow("#1dff7c", 0.34, 1, { saying: ["now"] }),
				edge("#04130b", 0.13),
				fill("#ffffff", { saying: notSaid }),
				fill("#5dffa4", { saying: ["now"] }),
			],
			said: { scale: 1.06, length: 0.12 },
		},
	}),
	comic: caption({
		font: "Bangers",
		size: 150,
		lineHeight: 1.05,
		look: {
			capitals: true,
			spacing: 0.02,
			paints: [
				edge("#ffffff", 0.3),
				edge("#1d1a2b", 0.2),
				fill("#ffffff", { saying: notSaid }),
				fill(["#ffe14d", "#ff4d3d"], { saying: ["now"] }),
			],
			said: { scale: 1.1, turn: 3, length: 0.16 },
		},
	}),
	bubble: caption({
		font: "Fredoka",
		size: 128,
		look: {
			paints: [
				edge("#ffffff", 0.34, { saying: ["now"] }),
				edge("#ff4f9a", 0.24),
				fill("#ffffff", { saying: notSaid }),
				fill("#fff3a8", { saying: ["now"] }),
			],
			said: { scale: 1.07, y: -0.05, length: 0.2 },
		},
	}),
	typewriter: caption({
		font: "SpaceMono",
		size: 92,
		margin: 0.05,
		lineHeight: 1.5,
		look: {
			paints: [
				plate("#0d0d12", "word", [0.32, 0.1, 0.1], { saying: heard }),
				fill("#f4f1e8", { saying: ["past"] }),
				fill("#ffb454", { saying: ["now"] }),
			],
		},
	}),
	cinema: caption({
		font: "DMSerifDisplay",
		size: 126,
		lineHeight: 1.1,
		look: {
			paints: [
				shade(1, 0.24),
				edge("#1d1408", 0.1, { opacity: 0.8 }),
				fill(["#ffffff", "#ffe2ad"]),
			],
			moves: [
				{
					...{ by: "word", length: 0.35, isWithVoice: true },
					...{ opacity: 0, y: 0.12 },
				},
			],
		},
	}),
	circled: caption({
		font: "Caveat",
		size: 150,
		lineHeight: 1.06,
		look: {
			paints: [
				shade(0.9, 0.14),
				edge("#000000", 0.13, { opacity: 0.8 }),
				plate("#ffd23f", "word", [0.14, -0.14, -0.02], {
					...{ pen: "circle", outline: 0.05, saying: ["now"] },
				}),
				fill(),
			],
		},
	}),
	ribbon: caption({
		font: "Oswald",
		size: 122,
		lineHeight: 1.3,
		look: {
			capitals: true,
			paints: [
				shade(0.7, 0.1),
				edge("#000000", 0.12),
				plate("#e11d48", "word", [0.12, -0.02, -0.02], {
					...{ tilt: -2, saying: ["now"] },
				}),
				fill(),
			],
			said: { scale: 1.08, length: 0.12 },
		},
	}),
	glass: caption({
		font: "Outfit",
		size: 104,
		lineHeight: 1.24,
		margin: 0.07,
		look: {
			paints: [
				plate("#101018", "all", [0.4, 0.16, 0.16], {
					...{ round: 0.42, opacity: 0.62 },
				}),
				plate("#ffffff", "all", [0.4, 0.16, 0.16], {
					...{ round: 0.42, opacity: 0.5, outline: 0.02 },
				}),
				fill("#ffffff", { opacity: 0.68, saying: notSaid }),
				fill("#ffffff", { saying: ["now"] }),
			],
			said: { scale: 1.05, length: 0.14 },
		},
	}),
};
