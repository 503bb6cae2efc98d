import { useEffect, useRef, useState } from "react";
import type { FoundText } from "../../../engine/models/letters/findTexts.ts";
import type { OnLoading } from "../../../engine/models/models.ts";
import { appStrings } from "../../l10n/appStrings.ts";
import { showErrorToast } from "../../ui/overlay/toasts.ts";
import type { EditorJobs } from "../jobs/editorJobs.ts";

interface Texts<T> {
	/** Undefined until somebody has looked; the user is told when there are none. */
	texts?: readonly T[];
	/** Looks again, after that was cancelled or has failed. */
	retry?: () => void;
}

/** Whoever moves through a film longer than this looks at the picture. */
const pauseMs = 400;

/** The lines of text in a picture, for the open tool. */
export function useTexts<T extends FoundText>(
	{ jobs }: { jobs: EditorJobs },
	/** Nothing while there is no picture; another one looks into another picture. */
	find: ((onProgress: OnLoading) => Promise<readonly T[]>) | undefined,
): Texts<T> {
	const [found, setFound] = useState<Texts<T>>({});
	const hasLooked = useRef(false);
	useEffect(() => {
		if (!find) return;
		let isWanted = true;
		const look = async () => {
			const texts = await jobs.workForTool(
				appStrings.lookingForTexts,
				({ onProgress }) => find(onProgress),
			);
			if (!isWanted) return;
			if (!hasLooked.current && texts?.length === 0)
				// In the panel, the size of the brush is needed at once.
				void showErrorToast(appStrings.noTextFound);
			hasLooked.current ||= texts !== undefined;
			setFound(texts ? { texts } : { retry: lookAgain });
		};
		const lookAgain = () => {
			setFound({});
			void look();
		};
		const timer = setTimeout(look, hasLooked.current ? pauseMs : 0);
		return () => {
			isWanted = false;
			clearTimeout(timer);
		};
	}, [jobs, find]);
	return found;
}
