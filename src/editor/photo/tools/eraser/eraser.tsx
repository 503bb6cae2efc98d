import { useEffect, useState } from "react";
import { appStrings } from "../../../../l10n/appStrings.ts";
import { Button } from "../../../../ui/components/Button.tsx";
import { useValue } from "../../../../ui/useNotifier.ts";
import { MaskTools } from "../../mask/MaskTools.tsx";
import { useMask } from "../../mask/useMask.ts";
import type { PhotoTool } from "../../session/photoSession.ts";
import { usePhotoSession } from "../../usePhotoSession.ts";
import { Erasing } from "./erasing.ts";

/** Takes away what the user paints over, circles or taps. */
export const eraser: PhotoTool = {
	name: "eraser",
	icon: "inpaint",
	coversBar: true,
	Panel: EraserPanel,
};

function EraserPanel() {
	const session = usePhotoSession();
	const { toolbox } = session;
	const mask = useMask();
	const [erasing] = useState(() => new Erasing(session, mask));
	const isEmpty = useValue(mask.isEmpty);
	useEffect(() => {
		toolbox.steps.value = erasing;
	}, [toolbox, erasing]);
	return (
		<MaskTools mask={mask} toolbox={toolbox}>
			<Button
				wide
				disabled={isEmpty}
				onClick={() => erasing.erase(appStrings.eraser)}
			>
				{appStrings.erase}
			</Button>
		</MaskTools>
	);
}
