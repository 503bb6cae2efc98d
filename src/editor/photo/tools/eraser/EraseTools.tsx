import { type ComponentProps, useEffect, useState } from "react";
import { EraseButton } from "../../../mask/EraseButton.tsx";
import { MaskTools } from "../../../mask/MaskTools.tsx";
import { useBeforeKeep } from "../../../tools/useBeforeKeep.ts";
import { useMask } from "../../mask/useMask.ts";
import { usePhotoSession } from "../../usePhotoSession.ts";
import { Erasing } from "./erasing.ts";

interface EraseToolsProps
	extends Pick<
		ComponentProps<typeof MaskTools>,
		"first" | "taps" | "selectAll" | "hints"
	> {
	erasing: Erasing;
	/** What the user reads while it takes longer than a moment. */
	title: string;
	/** Looks for what may be erased once more, where that has failed. */
	retry?: () => void;
}

/** Selects what shall go, and lets it go. */
export function EraseTools({
	erasing,
	title,
	retry,
	taps = erasing.things,
	...options
}: EraseToolsProps) {
	const { toolbox } = usePhotoSession();
	const { mask } = erasing;
	useBeforeKeep(toolbox, () => erasing.fillSelected(title));
	useEffect(() => {
		toolbox.steps.value = erasing;
		return () => erasing.end();
	}, [toolbox, erasing]);
	return (
		<MaskTools mask={mask} toolbox={toolbox} taps={taps} {...options}>
			<EraseButton
				mask={mask}
				retry={retry}
				onErase={() => erasing.erase(title)}
			/>
		</MaskTools>
	);
}

/** What the open tool has erased, and will. */
export function useErasing(areLetters = false): Erasing {
	const session = usePhotoSession();
	const mask = useMask();
	const [erasing] = useState(() => new Erasing(session, mask, areLetters));
	return erasing;
}
