/*
 * Tries glasses from a catalog on a face. A chosen item is reduced to its id, the id leads to a
 * style in the presets, and the style goes to the session together with the face's mesh. Meanwhile
 * `useFitFace` looks whether the face wears glasses already, and if so ends the tool.
 */
import { useState } from "react";
import { presets } from "../../../../../content/presets/glasses/presets.ts";
import type { FoundFace } from "../../../../../engine/models/faces/findFaces.ts";
import type { FaceMesh } from "../../../../../engine/photo/retouch/face/faceFrame.ts";
import type { GlassesStyle } from "../../../../../engine/photo/retouch/glasses/glassesStyle.ts";
import { wearsGlasses } from "../../../../../engine/photo/retouch/glasses/wearsGlasses.ts";
import { CatalogPanel } from "../../../../content/catalog/CatalogPanel.tsx";
import { itemId } from "../../../../content/catalog/catalogItem.ts";
import { appStrings } from "../../../../l10n/appStrings.ts";
import { FacePicker } from "../../faces/FacePicker.tsx";
import type { PhotoTool } from "../../session/photoSession.ts";
import { usePhotoSession } from "../../usePhotoSession.ts";
import { useKeptChoice } from "../useKeptChoice.ts";
import { useFitFace } from "./useFitFace.ts";

/** Puts glasses on a face. */
export const glass: PhotoTool = {
	name: "glass",
	icon: "glasses",
	remoteFlag: "is_glasses",
	Panel: () => (
		<FacePicker>{([face]) => <GlassesPanel face={face} />}</FacePicker>
	),
};

/**
 * Typed with plain strings as keys, because ids come from the catalog; one without a preset finds
 * undefined.
 */
const styles: Readonly<Record<string, { retouch: GlassesStyle }>> =
	presets.glasses;

/**
 * Kept out of the component so that its identity does not change with a render, which would make
 * `useFitFace` look again.
 */
const wornGlasses = (photo: ImageBitmap, mesh: FaceMesh) =>
	wearsGlasses(photo, mesh) ? appStrings.wearsGlassesAlready : undefined;

function GlassesPanel({ face }: { face?: FoundFace }) {
	const session = usePhotoSession();
	const choice = useKeptChoice();
	const [chosen, setChosen] = useState<string>();
	useFitFace(face, wornGlasses);
	return (
		<CatalogPanel
			choice={choice}
			label={appStrings.glasses}
			path="packages/gui_editor/assets/glasses/config.json"
			chosen={chosen}
			onChoose={(item) => {
				const id = item && itemId(item);
				const style = styles[id ?? ""]?.retouch;
				setChosen(id);
				// False stands for no glasses: that is the case when the choice is cleared, when
				// the item has no style here, or when there is no face.
				session.tryRetouch(
					face && style !== undefined
						? { kind: "glasses", mesh: face.points, style }
						: false,
				);
			}}
		/>
	);
}
