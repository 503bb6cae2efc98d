/*
 * Checks that aiPlacesOf finds a drawn style by its name, whatever the case of its first letter,
 * and gives none for a free wish such as "In the snow".
 */
import { expect, test } from "vitest";
import { readTemplateProject } from "../../../protocol/templates/templateProject.ts";
import { aiPlacesOf } from "./aiPlaces.ts";

test("phones draw what styles a template names, also those that are offered no more", async () => {
	const wishes = ["Pencil", "pencil", "Stained glass", "In the snow"];
	const places = await aiPlacesOf(
		readTemplateProject(
			{
				canvasWidth: 1080,
				canvasHeight: 1920,
				videoClips: wishes.map((lastAiEditPrompt, at) => ({
					...{ clipId: `clip_${at}`, durationSec: 1, lastAiEditPrompt },
					slotInfo: { isReplaceable: true },
				})),
			},
			"tid",
		),
	);
	// Compares file names alone: "styles/pencil.glsl" would become "pencil.glsl". A place without
	// a style takes the default.
	const shaderOf = (style = "") => style.slice(style.lastIndexOf("/") + 1);
	expect(places.map(({ style }) => shaderOf(style))).toEqual([
		"pencil.glsl",
		"pencil.glsl",
		"stainedGlass.glsl",
		"",
	]);
});
