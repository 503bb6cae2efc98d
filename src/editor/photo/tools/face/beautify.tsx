import { useEffect, useEffectEvent, useRef, useState } from "react";
import type { FoundFace } from "../../../../../engine/models/faces/findFaces.ts";
import type { PhotoEdit } from "../../../../../engine/photo/photoEdit.ts";
import { appStrings } from "../../../../l10n/appStrings.ts";
import { ValueNotifier } from "../../../../platform/notifier.ts";
import { SliderRow } from "../../../../ui/components/SliderRow.tsx";
import { UserMessageError } from "../../../../ui/process/uiErrors.ts";
import { amount } from "../../../../ui/valueRange.ts";
import { facesOf } from "../../faces/facesOf.ts";
import type { PhotoTool } from "../../session/photoSession.ts";
import { usePhotoSession } from "../../usePhotoSession.ts";

/** Flatters all faces of a photo at once: their skin, eyes and teeth, and a little light. */
export const beautify: PhotoTool = {
	name: "beautify",
	icon: "beautify",
	remoteFlag: "is_enhance",
	Panel: BeautifyPanel,
};

/** Nobody sees that anything was done. */
const first = 70;

function BeautifyPanel() {
	const session = usePhotoSession();
	const [value] = useState(() => new ValueNotifier(first));
	const faces = useRef<readonly FoundFace[]>([]);
	const [isReady, setReady] = useState(false);
	const show = (to: number) => {
		value.value = to;
		session.tryEdit(to > 0 ? editOf(faces.current, to) : undefined);
	};
	const begin = useEffectEvent((found: readonly FoundFace[]) => {
		faces.current = found;
		setReady(true);
		session.offerEdit(editOf(found, first));
	});
	useEffect(() => {
		let isOpen = true;
		void session
			.work(appStrings.lookingForFaces, async ({ onProgress }) => {
				const faces = await facesOf(session, onProgress);
				if (faces.length) return faces;
				throw new UserMessageError(
					`${appStrings.noFaceFound}\n${appStrings.tryAnotherPhoto}`,
				);
			})
			.then((found) => {
				if (!isOpen) return;
				if (found) begin(found);
				else session.toolbox.drop();
			});
		return () => {
			isOpen = false;
		};
	}, [session]);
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

const editOf = (faces: readonly FoundFace[], value: number): PhotoEdit => ({
	looks: [],
	retouch: faces.map(({ points }) => ({
		kind: "beautify",
		mesh: points,
		value,
	})),
});
