/*
 * Offers one edit for all found faces as soon as they are known, and lets a slider change its
 * strength. The slider stays disabled until then, since there would be nothing to apply it to.
 */
import { useRef, useState } from "react";
import type { FoundFace } from "../../../../../engine/models/faces/findFaces.ts";
import type { PhotoEdit } from "../../../../../engine/photo/photoEdit.ts";
import { appStrings } from "../../../../l10n/appStrings.ts";
import { ValueNotifier } from "../../../../platform/notifier.ts";
import { SliderRow } from "../../../../ui/components/SliderRow.tsx";
import { amount } from "../../../../ui/valueRange.ts";
import { facesOf } from "../../faces/facesOf.ts";
import { useFoundFaces } from "../../faces/useFoundFaces.ts";
import type { PhotoTool } from "../../session/photoSession.ts";
import { usePhotoSession } from "../../usePhotoSession.ts";

/** Flatters all faces of a photo at once: their skin, eyes and teeth, and the light that they lack. */
export const beautify: PhotoTool = {
	name: "beautify",
	icon: "beautify",
	remoteFlag: "is_enhance",
	Panel: BeautifyPanel,
};

/** A fresher face at the first look, and still nobody would call it retouched. */
const firstStrength = 70;

function BeautifyPanel() {
	const session = usePhotoSession();
	const [value] = useState(() => new ValueNotifier(firstStrength));
	// Kept apart from the state, as only show() reads it; setReady() is what draws the panel anew.
	const faces = useRef<readonly FoundFace[]>([]);
	const [isReady, setReady] = useState(false);
	const show = (to: number) => {
		value.value = to;
		// At 0 there is no edit at all, rather than one without effect.
		session.tryEdit(to > 0 ? editOf(faces.current, to) : undefined);
	};
	useFoundFaces(facesOf, (found) => {
		// Without a face nothing is offered, and the slider stays disabled.
		if (!found.length) return false;
		faces.current = found;
		setReady(true);
		session.offerEdit(editOf(found, firstStrength));
		return true;
	});
	return (
		<SliderRow
			label={appStrings.intensity}
			range={amount}
			value={value}
			disabled={!isReady}
			onInput={show}
			onChange={show}
		/>
	);
}

/**
 * The exposure is one step for all faces together and comes first, then each face gets its own
 * step: two faces make three entries.
 */
const editOf = (faces: readonly FoundFace[], value: number): PhotoEdit => ({
	looks: [],
	retouch: [
		{ kind: "faceExposure", faces: faces.map(({ points }) => points), value },
		...faces.map(
			({ points }) => ({ kind: "beautify", mesh: points, value }) as const,
		),
	],
});
