/*
 * Has the server repaint the area that the user has painted over, after a text they write. The
 * mask must hold something before the button works; then come the dialog, the job and the kept
 * result, in this order. Mask and text are cleared only at the very end, so that stopping at an
 * earlier step leaves both for another try.
 */
import { useRef } from "react";
import { PriceButton } from "../../../../jobs/PriceButton.tsx";
import { appStrings } from "../../../../l10n/appStrings.ts";
import { iconLabelOf } from "../../../../ui/icons/iconLabels.ts";
import { showTextInputDialog } from "../../../../ui/overlay/questions.tsx";
import { useValue } from "../../../../ui/useNotifier.ts";
import { MaskTools } from "../../../mask/MaskTools.tsx";
import { useMask } from "../../mask/useMask.ts";
import { askForPhoto } from "../../serverJobs/askForPhoto.ts";
import { keepResult } from "../../serverJobs/keepResult.ts";
import type { PhotoTool } from "../../session/photoSession.ts";
import { usePhotoSession } from "../../usePhotoSession.ts";
import styles from "./alter.module.css";
import { useAsking } from "./useAsking.ts";

const route = "/image/editPaint";

/** Puts whatever the user asks for where they have painted. */
export const alter: PhotoTool = {
	name: "alter",
	icon: "editpaint",
	remoteFlag: "is_editpaint",
	route,
	Panel: AlterPanel,
};

function AlterPanel() {
	const session = usePhotoSession();
	const mask = useMask();
	const isEmpty = useValue(mask.isEmpty);
	/** Until it is fulfilled: nobody wants to write it once more. */
	const wish = useRef("");
	const paint = async () => {
		const prompt = await showTextInputDialog({
			title: appStrings.whatShouldBeThere,
			text: wish.current,
			maxLength: 1000,
			confirmLabel: appStrings.apply,
		});
		if (!prompt) return;
		// Kept before the server is asked: if the job gives nothing, the next dialog opens with
		// this text.
		wish.current = prompt;
		const edit = await askForPhoto(session, {
			feature: "editPaint",
			route,
			options: { prompt },
			repaint: { mask: mask.canvas },
		});
		if (!edit) return;
		// A step of its own: the next wish is painted over this one.
		await keepResult(session, "alter", edit);
		// Comes after the result is kept: should that fail, neither the text nor the painted area
		// is lost.
		wish.current = "";
		mask.forget();
	};
	// With an empty mask there is no work to hand over, just as the button is disabled then.
	const { isAsking, ask } = useAsking(isEmpty ? undefined : paint);
	return (
		<MaskTools mask={mask} toolbox={session.toolbox}>
			<div className={styles.begin}>
				<PriceButton
					label={iconLabelOf("editpaint")}
					route={route}
					disabled={isEmpty || isAsking}
					onClick={ask}
				/>
			</div>
		</MaskTools>
	);
}
