// Writes the catalogs of effects, animations, transitions and filters, and draws their
// previews with the engine: `node content/previews/makeCatalogs.mjs`.
import { mkdirSync, readFileSync, writeFileSync } from "node:fs";
import { chromium } from "playwright";
import { createServer } from "vite";
import { findChromium } from "../../scripts/chromium.mjs";
import { animatedWebp } from "./animatedWebp.mjs";

const shipped = "content/shipped/";
const video = "packages/gui_editor_video/assets";

const catalogs = [
	{
		kind: "effect",
		folder: `${video}/effects`,
		shaders: "glsl/",
		ending: ".glsl",
		items: {
			glitch: "Glitch",
			grain: "Old film",
			tape: "Tape",
			lightLeak: "Light leak",
			pulse: "Pulse",
			mirror: "Mirror",
		},
	},
	{
		kind: "animation",
		folder: `${video}/animations`,
		shaders: "glsl/",
		ending: ".glsl",
		items: {
			fade: "Fade",
			slideLeft: "Slide",
			slideUp: "Rise",
			zoomIn: "Grow",
			zoomOut: "Settle",
			bounce: "Bounce",
			spin: "Spin",
			shake: "Shake",
		},
	},
	{
		kind: "transition",
		folder: `${video}/video_transitions`,
		shaders: "glsl/",
		ending: ".glsl",
		items: {
			crossfade: "Fade",
			dip: "Dip to black",
			push: "Push",
			wipe: "Wipe",
			circle: "Circle",
			zoom: "Zoom",
			whip: "Whip",
			glitch: "Glitch",
		},
		uniforms: {
			dip: { uColor: { default: [0, 0, 0], min: 0, max: 1 } },
			wipe: { uSoftness: { default: 0.1, min: 0, max: 1 } },
			circle: { uSoftness: { default: 0.02, min: 0, max: 1 } },
		},
	},
	{
		kind: "filter",
		folder: "packages/gui_editor/assets/filters",
		shaders: "",
		ending: ".cube",
		items: {
			golden: "Golden hour",
			coast: "Coast",
			film: "Film",
			vivid: "Vivid",
			mono: "Mono",
			rose: "Rose",
			night: "Night",
			letter: "Old letter",
		},
	},
];

const server = await createServer({ server: { port: 0 } });
await server.listen();
const browser = await chromium.launch({ executablePath: findChromium() });
const page = await browser.newPage();
await page.route("**/blank", (route) =>
	route.fulfill({ contentType: "text/html", body: "<!doctype html>" }),
);
await page.goto(new URL("blank", server.resolvedUrls.local[0]).href);

for (const {
	kind,
	folder,
	shaders,
	ending,
	items,
	uniforms = {},
} of catalogs) {
	mkdirSync(`${shipped}${folder}/previews`, { recursive: true });
	const data = { none: { name: { en: "None" } } };
	for (const [id, name] of Object.entries(items)) {
		const file = `${shaders}${id}${ending}`;
		const defaults = Object.entries(uniforms[id] ?? {}).map(([key, value]) => [
			key,
			value.default,
		]);
		const frames = await page.evaluate(
			async (look) => {
				const { drawPreview } = await import(
					"/content/previews/drawPreviews.ts"
				);
				return drawPreview(look);
			},
			{
				kind,
				source: readFileSync(`${shipped}${folder}/${file}`, "utf8"),
				uniforms: Object.fromEntries(defaults),
			},
		);
		const pictures = frames.map((frame) => Buffer.from(frame, "base64"));
		const preview = `${folder}/previews/${id}.webp`;
		writeFileSync(
			shipped + preview,
			pictures.length > 1 ? animatedWebp(pictures, 160, 12) : pictures[0],
		);
		data[preview] = {
			name: { en: name },
			attachments: [`${folder}/${file}`],
			...(uniforms[id] && { uniforms: uniforms[id] }),
		};
	}
	const catalog = {
		updatedAt: "2026-12-30T00:00:00Z",
		All: { metadata: {}, data },
	};
	writeFileSync(
		`${shipped}${folder}/config.json`,
		`${JSON.stringify(catalog, null, "\t")}\n`,
	);
}

await browser.close();
await server.close();
