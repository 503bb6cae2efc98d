import { useEffect, useMemo, useState } from "react";
import type { FoundText } from "../../../../../engine/models/findTexts.ts";
import { UserMessageError } from "../../../../app/uiErrors.ts";
import { appStrings } from "../../../../l10n/appStrings.ts";
import { modelEngine } from "../../../../native/modelEngine.ts";
import { useValue } from "../../../../ui/useNotifier.ts";
import { TextsOnPicture } from "../../../mask/TextsOnPicture.tsx";
import { middleOf, TappedTexts } from "../../../mask/tappedTexts.ts";
import type { PhotoTool } from "../../session/photoSession.ts";
import { usePhotoSession } from "../../usePhotoSession.ts";
import { EraseTools, useErasing } from "./EraseTools.tsx";

/** Finds lines of text and takes them away. */
export const textEraser: PhotoTool = {
	name: "textEraser",
	icon: "inpaintOverlays",
	remoteFlag: "inpaint_overlays",
	coversBar: true,
	Panel: TextEraserPanel,
};

function TextEraserPanel() {
	const session = usePhotoSession();
	const erasing = useErasing();
	const { mask } = erasing;
	useValue(erasing.erased);
	const [texts, setTexts] = useState<readonly FoundText[]>();
	const taps = useMemo(() => new TappedTexts(mask, texts ?? []), [mask, texts]);
	useEffect(() => {
		void session
			.work(appStrings.lookingForTexts, async ({ onProgress }) => {
				const picture = await session.picture();
				const texts = await modelEngine.calls.findTexts(picture, onProgress);
				if (texts.length) return texts;
				throw new UserMessageError(appStrings.noTextFound);
			})
			// The user can still paint over what shall go.
			.then((texts = []) => setTexts(texts));
	}, [session]);
	useEffect(() => taps.selectAll(), [taps]);
	if (!texts) return null;
	const remaining = texts.filter((text) => !erasing.isErased(middleOf(text)));
	return (
		<>
			<TextsOnPicture toolbox={session.toolbox} texts={remaining} />
			<EraseTools
				erasing={erasing}
				title={appStrings.textEraser}
				first={texts.length ? "touch" : "brush"}
				taps={texts.length ? taps : undefined}
			/>
		</>
	);
}
