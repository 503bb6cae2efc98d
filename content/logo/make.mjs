// Writes the app's icons for home screens and tabs: `node content/logo/make.mjs`.
import { mkdirSync, readFileSync, writeFileSync } from "node:fs";
import { chromium } from "playwright";
import { findChromium } from "../../scripts/chromium.mjs";

const mark = readFileSync(`${import.meta.dirname}/klipora.svg`, "utf8");
// Phones cut their own shape out of these, so the colour reaches the edges;
// the letter stays inside the circle that no shape cuts into.
const fullBleed = mark.replace(/ rx="\d+"/, "");
const target = `${import.meta.dirname}/../shipped/icons`;
mkdirSync(target, { recursive: true });
writeFileSync(`${target}/icon.svg`, mark);

const browser = await chromium.launch({ executablePath: findChromium() });
for (const [file, size, svg] of [
	["icon-192.png", 192, mark],
	["icon-512.png", 512, mark],
	["maskable-512.png", 512, fullBleed],
	["apple-touch-icon.png", 180, fullBleed],
]) {
	const page = await browser.newPage({
		viewport: { width: size, height: size },
	});
	await page.setContent(
		`<style>body{margin:0}svg{display:block;width:100vw}</style>${svg}`,
	);
	await page.screenshot({ path: `${target}/${file}`, omitBackground: true });
	await page.close();
}
await browser.close();
