// Writes the app's icons for home screens and tabs: `node content/logo/make.mjs`.
import { mkdirSync, readFileSync, writeFileSync } from "node:fs";
import { chromium } from "playwright";
import { findChromium } from "../../scripts/chromium.mjs";

const mark = readFileSync(`${import.meta.dirname}/klipora.svg`, "utf8");
// Phones cut their own shape out of these, so the colour reaches the edges;
// the letter stays inside the circle that no shape cuts into.
const fullBleed = mark.replace(/ rx="\d+"/, "");
const shipped = `${import.meta.dirname}/../shipped`;
mkdirSync(`${shipped}/icons`, { recursive: true });
mkdirSync(`${shipped}/assets/logo`, { recursive: true });
writeFileSync(`${shipped}/icons/icon.svg`, mark);

const browser = await chromium.launch({ executablePath: findChromium() });
for (const [file, size, svg] of [
	["icons/icon-192.png", 192, mark],
	["icons/icon-512.png", 512, mark],
	["icons/maskable-512.png", 512, fullBleed],
	["icons/apple-touch-icon.png", 180, fullBleed],
	["assets/logo/logo.png", 256, fullBleed],
]) {
	const page = await browser.newPage({
		viewport: { width: size, height: size },
	});
	await page.setContent(
		`<style>body{margin:0}svg{display:block;width:100vw}</style>${svg}`,
	);
	await page.screenshot({ path: `${shipped}/${file}`, omitBackground: true });
	await page.close();
}
await browser.close();
