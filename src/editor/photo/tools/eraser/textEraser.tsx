/*
 * Lets a model find the lines of text in the photo, selects them all at first, and leaves the
 * erasing to EraseTools. The found texts become the taps that add to the mask, while the shared
 * Erasing knows which of them are gone already. Where no text is found or the search has failed,
 * the brush remains.
 */
import { useCallback, useEffect, useMemo } from "react";
import type { FoundText } from "../../../../../engine/models/letters/findTexts.ts";
import type { OnLoading } from "../../../../../engine/models/models.ts";
import { appStrings } from "../../../../l10n/appStrings.ts";
import { modelEngine } from "../../../../native/modelEngine.ts";
import { useValue } from "../../../../ui/useNotifier.ts";
import { TextsOnPicture } from "../../../mask/TextsOnPicture.tsx";
import { middleOf, TappedTexts } from "../../../mask/tappedTexts.ts";
import { useTexts } from "../../../mask/useTexts.ts";
import { ControlsToCome } from "../../../tools/ControlsToCome.tsx";
import { useHint } from "../../../tools/ToolWords.tsx";
import type { PhotoTool } from "../../session/photoSession.ts";
import { usePhotoSession } from "../../usePhotoSession.ts";
import { EraseTools, useErasing } from "./EraseTools.tsx";

/** Finds lines of text and takes them away. */
export const textEraser: PhotoTool = {
	name: "textEraser",
	icon: "inpaintOverlays",
	remoteFlag: "inpaint_overlays",
	keepsOnLeave: true,
	paidAs: "textEraser",
	Panel: TextEraserPanel,
};

function TextEraserPanel() {
	const session = usePhotoSession();
	const erasing = useErasing(true);
	const { mask } = erasing;
	// Only for drawing the panel anew: what remains and the hint depend on what is erased, also
	// after undo and redo.
	useValue(erasing.erased);
	const find = useCallback(
		async (onProgress: OnLoading) =>
			modelEngine.calls.findTexts(await session.picture(), onProgress, "photo"),
		[session],
	);
	const { texts, retry } = useTexts(session, find);
	const taps = useMemo(() => {
		// Reads what is erased at the moment it is called, so an erasure makes no new taps; those
		// would run selectAll() below once more.
		const isGone = (text: FoundText) => erasing.isErased(middleOf(text));
		return new TappedTexts(mask, texts ?? [], isGone);
	}, [mask, texts, erasing]);
	useEffect(() => taps.selectAll(), [taps]);
	// Neither a result nor a way to retry means that the search still runs.
	const isLooking = !texts && !retry;
	// Without any, the user can still paint over what shall go.
	const hasTexts = isLooking || (texts !== undefined && texts.length > 0);
	// One line with clear letters is enough to begin with tapping. While nothing is known yet,
	// that is assumed.
	const isClear = texts?.some(({ letters }) => letters) ?? true;
	const remaining = (texts ?? []).filter(
		(text) => !erasing.isErased(middleOf(text)),
	);
	// Here one unclear line is enough for the hint, which goes when the last such line is erased.
	const isUnclear = remaining.some(({ letters }) => !letters);
	useHint(session.toolbox, isUnclear ? appStrings.unclearLetters : undefined);
	const tools = (
		<EraseTools
			erasing={erasing}
			title={appStrings.textEraser}
			first={hasTexts && isClear ? "touch" : "brush"}
			taps={hasTexts ? taps : undefined}
			selectAll={() => taps.addAll()}
			hints={hasTexts ? { touch: appStrings.tapText } : undefined}
			retry={retry}
		/>
	);
	if (isLooking) return <ControlsToCome>{tools}</ControlsToCome>;
	return (
		<>
			<TextsOnPicture toolbox={session.toolbox} texts={remaining} />
			{tools}
		</>
	);
}
