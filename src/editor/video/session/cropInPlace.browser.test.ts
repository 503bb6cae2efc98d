import { expect, test } from "vitest";
import { wholePicture } from "../../../../engine/render/placement.ts";
import { loadLocalFiles } from "../../../platform/files/localFiles.ts";
import { createProjectFolder } from "../../../project/folders/projectFolders.ts";
import { identityTransform } from "../../../project/timelineItem.ts";
import type { OpenProject } from "../film/openProject.ts";
import type { ClipMedia } from "../media/clipMedia.ts";
import { item } from "../timeline/timelineFixtures.ts";
import { cropInPlace } from "./cropInPlace.ts";

const middle = { ...wholePicture, cropLeft: 0.25, cropRight: 0.75 };

test.each([
	["a place of a template", true, [900, 1600], wholePicture, 9 / 16],
	["a clip that was cropped", false, [1600, 1600], middle, 1 / 2],
	["a clip that was seen whole", false, [900, 1600], wholePicture, undefined],
] as const)(
	"another photo fills %s",
	async (_, isTemplate, size, crop, shape) => {
		await loadLocalFiles();
		const projectFolder = await createProjectFolder({
			feature: "videoEdit",
			...(isTemplate && { templateId: "summer" }),
		});
		const engine = { pictureAt: () => Promise.reject(new Error()) };
		const [sourceWidth, sourceHeight] = size;
		const filled = await cropInPlace(
			{ projectFolder, engine } as unknown as OpenProject,
			item("clip_0", 0, 2, {
				...{ sourceWidth, sourceHeight },
				canvasTransform: { ...identityTransform, ...crop },
			}),
			{ path: "", info: { realWidth: 1600, realHeight: 900 } } as ClipMedia,
		);
		const { cropLeft = 0, cropRight = 0, cropTop, cropBottom } = filled ?? {};
		expect(filled && ((cropRight - cropLeft) * 16) / 9).toEqual(
			shape && expect.closeTo(shape),
		);
		expect([cropTop, cropBottom]).toEqual(
			filled ? [0, 1] : [undefined, undefined],
		);
	},
);
