// Writes the catalog of voice effects and draws their tiles, with the emoji of the
// computer's font (Noto): `node content/music/makeVoiceEffects.mjs`.
import { execFileSync } from "node:child_process";
import { mkdirSync, writeFileSync } from "node:fs";
import { chromium } from "playwright";
import { findChromium } from "../../scripts/chromium.mjs";

const shipped = `${import.meta.dirname}/../shipped`;
const folder = "packages/gui_editor_video/assets/audio_filters";

const sections = {
	characters: {
		title: "Characters",
		colors: ["#f08a5d", "#b83b8e"],
		effects: {
			chipmunk: ["Chipmunk", "🐿️"],
			deep: ["Giant", "🧌"],
			robot: ["Robot", "🤖"],
			whisper: ["Whisper", "🤫"],
			dreamy: ["Dreamy", "💭"],
			chorus: ["Chorus", "👯"],
		},
	},
	devices: {
		title: "Devices",
		colors: ["#4aa3a2", "#2c4a7f"],
		effects: {
			telephone: ["Telephone", "☎️"],
			megaphone: ["Megaphone", "📢"],
			walkieTalkie: ["Walkie-Talkie", "👮"],
			amRadio: ["Old Radio", "📻"],
			loFi: ["Lo-Fi", "💾"],
		},
	},
	places: {
		title: "Places",
		colors: ["#7b6cd9", "#2f3a6e"],
		effects: {
			cave: ["Cave", "🦇"],
			muffled: ["Next Door", "🚪"],
			flanger: ["Jet", "✈️"],
			phaser: ["Space", "🛸"],
			tremolo: ["Fan", "🌀"],
		},
	},
	polish: {
		title: "Polish",
		colors: ["#5d8f5a", "#2b5a55"],
		effects: {
			normalize: ["Even Out", "⚖️"],
			compressor: ["Studio", "🎙️"],
			noiseGate: ["Quiet Pauses", "🔇"],
			deesser: ["Soft S", "🐍"],
			bassBoost: ["More Bass", "🔊"],
			trebleBoost: ["Brighter", "✨"],
			crystalizer: ["Crisp", "💎"],
			limiter: ["No Peaks", "🏔️"],
		},
	},
};

mkdirSync(`${shipped}/${folder}/previews`, { recursive: true });
const browser = await chromium.launch({ executablePath: findChromium() });
const page = await browser.newPage({ viewport: { width: 160, height: 160 } });
const catalog = { updatedAt: "2026-12-30T00:00:00Z" };
for (const [name, { title, colors, effects }] of Object.entries(sections)) {
	const data = name === "characters" ? { none: { name: { en: "None" } } } : {};
	for (const [effect, [label, emoji]] of Object.entries(effects)) {
		await page.setContent(
			`<body style="margin:0;height:160px;display:grid;place-items:center;font:84px 'Noto Color Emoji';background:linear-gradient(145deg,${colors})">${emoji}`,
		);
		const preview = `${folder}/previews/${effect}.webp`;
		const input = await page.screenshot();
		execFileSync(
			"convert",
			["png:-", "-quality", "82", `${shipped}/${preview}`],
			{
				input,
			},
		);
		data[preview] = { name: { en: label }, attachments: [effect] };
	}
	catalog[name] = { metadata: { title: { en: title } }, data };
}
await browser.close();
writeFileSync(
	`${shipped}/${folder}/config.json`,
	`${JSON.stringify(catalog, null, "\t")}\n`,
);
