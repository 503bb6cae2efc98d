import { appStrings } from "../../../../l10n/appStrings.ts";
import { startFilmEraser } from "../../../../native/filmEraser.ts";
import { modelEngine } from "../../../../native/modelEngine.ts";
import type { Feature } from "../../../../project/feature.ts";
import type { Range } from "../../../../ui/components/RangeSlider.tsx";
import { handleProcessUiError } from "../../../../ui/process/processUi.ts";
import { UserMessageError } from "../../../../ui/process/uiErrors.ts";
import { peopleIn } from "../../../mask/peopleIn.ts";
import { changePictures } from "../../clipJobs/changePictures.ts";
import type { EditorSession } from "../../session/editorSession.ts";

interface ErasedThing {
	clipId: string;
	/** For photos it means nothing. */
	range: Range;
	tool: Feature;
	title: string;
	/** Covers what shall go, as `picture` shows it. */
	mask: HTMLCanvasElement;
	picture: HTMLCanvasElement;
}

/** Takes something away from a part of a clip, beside the editing. */
export async function eraseFromClip(
	session: EditorSession,
	{ mask, picture, ...job }: ErasedThing,
): Promise<void> {
	const eraser = startFilmEraser();
	try {
		const seen = () => createImageBitmap(picture);
		const people = await peopleIn(
			async () => modelEngine.calls.findFaces(await seen()),
			seen,
		);
		await eraser.calls.setThing(
			await createImageBitmap(mask),
			await seen(),
			people,
		);
		await changePictures(session, {
			...job,
			change: (picture) => eraser.calls.erase(picture),
			check: async () => {
				if (!(await eraser.calls.hasErased()))
					throw new UserMessageError(appStrings.nothingErased);
			},
		});
	} catch (error) {
		await handleProcessUiError(error);
	} finally {
		eraser.end();
	}
}
