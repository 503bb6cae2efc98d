import { readFileSync } from "node:fs";
import { expect, test } from "vitest";
import { readTemplateProject } from "../../protocol/templates/templateProject.ts";
import type { TemplateModel } from "../../protocol/templates/templates.ts";
import { listShipped, shipped } from "../../scripts/shippedFiles.mjs";
import { itemEndSec } from "../../src/project/timelineItem.ts";
import { instantiateTemplate } from "../../src/templates/snapshot/instantiateTemplate.ts";
import { listTemplateSlots } from "../../src/templates/snapshot/slotFill.ts";
import { composeTemplate, songOf } from "./composeTemplate.ts";
import { templates } from "./templates.ts";

const files = new Set(listShipped());
const read = (path: string) => readFileSync(`${shipped}/${path}`, "utf8");

/** All paths of files that stand anywhere in a template. */
const pathsIn = (value: unknown): string[] =>
	typeof value === "string"
		? value.match(/^(assets|packages|tpl)\//)
			? [value]
			: []
		: Object.values(value ?? {}).flatMap(pathsIn);

test.each(templates.map((template) => [template.name, template] as const))(
	"%s has all its files and can be filled, and its cuts fall on the beat",
	(name, script) => {
		const model: TemplateModel = JSON.parse(
			read(`assets/templates/${script.id}/template.json`),
		);
		expect(model).toMatchObject({ id: script.id, name });
		expect(pathsIn(model).filter((path) => !files.has(path))).toEqual([]);

		const snapshot = readTemplateProject(model.snapshot, script.id);
		// Else it has to be made anew.
		expect(snapshot).toEqual(composeTemplate(script));
		const places = listTemplateSlots(snapshot);
		expect(places.length).toBeGreaterThan(0);
		expect(places.length).toBeLessThanOrEqual(12);
		const film = instantiateTemplate(snapshot, {
			fills: places.map((place) => ({
				...place,
				pickedAsset: {
					...{ type: "image", assetId: "a", localPath: "a.jpg" },
					...{ width: 4000, height: 3000 },
				},
			})),
			texts: new Map(),
		});

		const { beatSec, lengthSec } = songOf(script);
		const cuts = film.videoClips.map(
			({ startSec }, at) =>
				startSec + (film.videoClips[at - 1]?.transition?.durationSec ?? 0) / 2,
		);
		for (const cut of cuts)
			expect(Math.abs(cut / beatSec - Math.round(cut / beatSec))).toBeLessThan(
				0.01,
			);
		// Nothing goes on when the pictures have ended.
		const end = itemEndSec(film.videoClips.at(-1) as never);
		expect(end).toBeCloseTo(lengthSec);
		for (const item of [
			...film.textClips,
			...film.effectClips,
			...film.filterClips,
			...film.audioClips,
			...film.videoOverlayClips,
		])
			expect(itemEndSec(item)).toBeLessThanOrEqual(end + 0.001);
	},
);
