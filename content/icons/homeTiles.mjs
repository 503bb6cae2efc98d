// Writes the pictures of home's quick actions, for dark and light:
// `node content/icons/homeTiles.mjs`. The label stands in their upper half.
import { mkdirSync, readFileSync, writeFileSync } from "node:fs";

/**
 * Each tile lands here as `buttonHome`, its name and its look, so CutVideo gives
 * `buttonHomeCutVideoDark.svg` and `buttonHomeCutVideoLight.svg`.
 */
const target = `${import.meta.dirname}/../shipped/packages/gui_widgets/assets/icons`;
const family = `${import.meta.dirname}/../../node_modules/@tabler/icons/icons/outline`;
mkdirSync(target, { recursive: true });

const tiles = [
	{ name: "CutVideo", icon: "scissors", hue: 358 },
	{ name: "Edit", icon: "photo-edit", hue: 32 },
	{ name: "AIVideo", icon: "sparkles", hue: 286 },
	{ name: "Template", icon: "template", hue: 172 },
];

for (const { name, icon, hue } of tiles) {
	// Only the inner shapes stay: the outer tag and the path without a stroke go, so that the
	// shapes take colour and line width from the group around them.
	const shapes = readFileSync(`${family}/${icon}.svg`, "utf8")
		.replace(/^[\s\S]*?<svg[^>]*>|<\/svg>\s*$/g, "")
		.replace(/<path stroke="none"[^>]*>/, "")
		.replace(/\s+/g, " ");
	// Each pair is saturation and lightness in percent. The icon's box of 24 grows by 1.1667 to
	// 28, so from (26, 45) its middle falls on (40, 59), the middle of the circle.
	for (const [look, top, bottom, line] of [
		["Dark", [24, 15], [42, 27], [86, 70]],
		["Light", [88, 95], [90, 85], [72, 48]],
	])
		writeFileSync(
			`${target}/buttonHome${name}${look}.svg`,
			`<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 80 85">
	<linearGradient id="ground" x2=".6" y2="1">
		<stop stop-color="${color(hue, top)}" />
		<stop offset="1" stop-color="${color(hue, bottom)}" />
	</linearGradient>
	<rect width="80" height="85" rx="16" fill="url(#ground)" />
	<circle cx="40" cy="59" r="19" fill="${color(hue, line)}" opacity=".16" />
	<g transform="translate(26 45) scale(1.1667)" fill="none" stroke="${color(hue, line)}" stroke-width="1.7" stroke-linecap="round" stroke-linejoin="round">${shapes}</g>
</svg>
`,
		);
}

/**
 * @param {number} hue
 * @param {number[]} tone saturation and lightness in percent
 */
function color(hue, [saturation, lightness]) {
	// With hue 358 and the dark top [24, 15] this gives `hsl(358 24% 15%)`.
	return `hsl(${hue} ${saturation}% ${lightness}%)`;
}
