import { readFileSync } from "node:fs";
import { expect, test } from "vitest";
import { listShipped, shipped } from "../../../scripts/shippedFiles.mjs";
import { parseContentData } from "./contentData.ts";

test("reads texts, paths and defaults in all their forms", () => {
	const { sections, updatedAt } = parseContentData(
		"packages/looks/config.json",
		{
			updatedAt: "2026-01-02T00:00:00Z",
			note: "no section",
			Warm: {
				metadata: { title: { en: "Warm", fr: "Chaud" }, subtitle: 2 },
				data: {
					"a.webp": {
						name: "Sand",
						aspectRatio: 0.5,
						remoteExt: "sand",
						credit: 2.9,
						textInput: [{}, "Your name", { en: "A", de: "B" }],
						route: { path: "page_editor_init", params: { appState: "cut" } },
					},
					"assets/b.mp4": { title: "Sun", remoteKey: "sun", remoteExt: "x" },
					"c.webp": "no item",
				},
			},
			Empty: {},
		},
	);
	expect(updatedAt.toISOString()).toBe("2026-01-02T00:00:00.000Z");
	const [warm, empty] = sections;
	expect(warm?.metadata).toEqual({
		title: { en: "Warm", fr: "Chaud" },
		subtitle: { en: "2" },
	});
	expect(warm?.mediaItems).toMatchObject([
		{
			filePath: "packages/looks/a.webp",
			aspectRatio: 0.5,
			metadata: { name: { en: "Sand" }, aspectRatio: 0.5 },
			remoteKey: "sand",
			credit: 2,
			textInputs: [{ en: "Your name" }, { en: "A", de: "B" }],
			route: { path: "page_editor_init", params: { appState: "cut" } },
		},
		{
			filePath: "assets/b.mp4",
			aspectRatio: 1,
			metadata: { aspectRatio: undefined },
			prompt: { en: "Sun" },
			remoteKey: "sun",
		},
	]);
	expect(empty).toEqual({ name: "Empty", metadata: {}, mediaItems: [] });
});

test("every file that a shipped catalog names is there", () => {
	const files = listShipped();
	const catalogs = files.filter((path) => path.endsWith("/config.json"));
	expect(catalogs).not.toEqual([]);
	for (const path of catalogs) {
		const json = JSON.parse(readFileSync(`${shipped}/${path}`, "utf8"));
		const items = parseContentData(path, json).sections.flatMap(
			({ mediaItems }) => mediaItems,
		);
		expect(items, path).not.toEqual([]);
		const named = items
			.filter(({ filePath }) => !filePath.endsWith("/none"))
			.flatMap(({ filePath, metadata }) => [
				filePath,
				...(metadata.attachments ?? []),
			]);
		// Fonts, voice effects and easings are known by names.
		const paths = named.filter((name) => /\/.*\.\w+$/.test(name));
		expect(paths.filter((file) => !files.includes(file))).toEqual([]);
	}
});
