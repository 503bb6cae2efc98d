import { useEffect, useMemo, useState } from "react";
import type { FoundText } from "../../../../../engine/models/findTexts.ts";
import { UserMessageError } from "../../../../app/uiErrors.ts";
import { appStrings } from "../../../../l10n/appStrings.ts";
import { modelEngine } from "../../../../native/modelEngine.ts";
import { useValue } from "../../../../ui/useNotifier.ts";
import { OnPicture } from "../../../tools/OnPicture.tsx";
import type { PhotoTool } from "../../session/photoSession.ts";
import { usePhotoSession } from "../../usePhotoSession.ts";
import { EraseTools, useErasing } from "./EraseTools.tsx";
import { middleOf, TappedTexts } from "./tappedTexts.ts";
import styles from "./textEraser.module.css";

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
			<OnPicture toolbox={session.toolbox}>
				<svg
					className={styles.texts}
					viewBox="0 0 1 1"
					preserveAspectRatio="none"
					aria-hidden="true"
				>
					{remaining.map(({ corners }) => {
						const points = corners.map(({ x, y }) => `${x},${y}`).join(" ");
						return <polygon key={points} points={points} />;
					})}
				</svg>
			</OnPicture>
			<EraseTools
				erasing={erasing}
				title={appStrings.textEraser}
				first={texts.length ? "touch" : "brush"}
				taps={texts.length ? taps : undefined}
			/>
		</>
	);
}
