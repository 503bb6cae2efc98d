import { useEffect, useState } from "react";
import type { FoundText } from "../../../engine/models/findTexts.ts";
import { appStrings } from "../../l10n/appStrings.ts";
import { modelEngine } from "../../native/modelEngine.ts";
import { showErrorToast } from "../../ui/overlay/toasts.ts";
import type { EditorJobs } from "../jobs/editorJobs.ts";

interface Texts {
	/** Undefined until somebody has looked; the user is told when there are none. */
	texts?: readonly FoundText[];
	/** Looks again, after that was cancelled or has failed. */
	retry?: () => void;
}

/** The lines of text in a picture, for the open tool. */
export function useTexts(
	jobs: EditorJobs,
	/** Nothing while there is none. */
	picture: (() => Promise<ImageBitmap>) | undefined,
): Texts {
	const [found, setFound] = useState<Texts>({});
	useEffect(() => {
		if (!picture) return;
		let isWanted = true;
		const look = async () => {
			setFound({});
			const texts = await jobs.workForTool(
				appStrings.lookingForTexts,
				async ({ onProgress }) =>
					modelEngine.calls.findTexts(await picture(), onProgress),
			);
			if (!isWanted) return;
			if (texts?.length === 0) void showErrorToast(appStrings.noTextFound);
			setFound(texts ? { texts } : { retry: () => void look() });
		};
		void look();
		return () => {
			isWanted = false;
		};
	}, [jobs, picture]);
	return found;
}
