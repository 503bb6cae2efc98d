// Writes the catalog of easings, the ways from one keyframe to the next:
// `node content/easings/makeEasings.mjs`. Their curves lie in engine/keyframes/easings.ts.
import { mkdirSync, writeFileSync } from "node:fs";

const folder =
	"content/shipped/packages/gui_editor_video/assets/keyframe_easings";

const kinds = {
	Sine: "Soft",
	Quad: "Light",
	Cubic: "Medium",
	Quart: "Firm",
	Quint: "Strong",
	Expo: "Extreme",
	Circ: "Round",
	Back: "Swing",
	Elastic: "Elastic",
	Bounce: "Bounce",
};
const ends = { easeIn: "in", easeOut: "out", easeInOut: "in/out" };

const entries = Object.entries(kinds).flatMap(([kind, name]) =>
	Object.entries(ends).map(([end, where]) => [
		`${end}${kind}`,
		`${name} ${where}`,
	]),
);
const data = Object.fromEntries(
	[["linear", "Even"], ...entries].map(([easing, name]) => [
		easing,
		{ name: { en: name }, attachments: [easing] },
	]),
);
const catalog = {
	updatedAt: "2026-12-30T00:00:00Z",
	All: { metadata: { title: { en: "All" } }, data },
};
mkdirSync(folder, { recursive: true });
writeFileSync(
	`${folder}/config.json`,
	`${JSON.stringify(catalog, null, "\t")}\n`,
);
