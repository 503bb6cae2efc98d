import { expect, test } from "vitest";
import { item } from "../timeline/timelineFixtures.ts";
import { plainName } from "./plainName.ts";

test.each([
	["a clip of a template", { label: "" }, "Video"],
	["its photo", { label: "", isImage: true }, "Photo"],
	[
		"a picture over it",
		{ label: "", overlayId: "o", mediaOverlayPath: "a", isVideoOverlay: false },
		"Photo",
	],
	["a numbered clip", { label: "Clip 7" }, "Video"],
	["a film that was picked", { label: "Beach" }, undefined],
	["a song of a template", { label: "", audioFilePath: "a" }, undefined],
	["a sticker", { label: "word-wow", overlayId: "o" }, undefined],
	["adjustments", { label: "Tune", tuneValues: { hue: 3 } }, "Tune"],
])("%s has a name for who only hears it", (_, values, name) => {
	expect(plainName(item("a", 0, 1, values))).toBe(name);
});
