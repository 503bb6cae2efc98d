/*
 * Has the user pick a face and then a preset, and turns both into an edit for that person.
 * `FacePicker` hands the face to `PresetPanel`, which gets two ways to fulfil a choice: `edit`,
 * the caller's own function, or `ask`, which works out a mask and sends it to the server with the
 * prompt. Without a face, both give nothing.
 */
import type { FoundFace } from "../../../../../engine/models/faces/findFaces.ts";
import type { PhotoEdit } from "../../../../../engine/photo/photoEdit.ts";
import { featureLabel } from "../../../../jobs/featureLabel.ts";
import type { JobControl } from "../../../jobs/editorJobs.ts";
import { FacePicker } from "../../faces/FacePicker.tsx";
import { askForPhoto } from "../../serverJobs/askForPhoto.ts";
import type { CoveringMask } from "../../serverJobs/partToRepaint.ts";
import type { PhotoSession } from "../../session/photoSession.ts";
import { usePhotoSession } from "../../usePhotoSession.ts";
import { PresetPanel } from "./PresetPanel.tsx";

interface PersonPresetsProps {
	/**
	 * Each name is also the end of a route: "dress" asks "/image/dress".
	 */
	feature: "dress" | "hairVariant" | "beardPaint" | "emotions" | "glass";
	/** The folder of its catalog. */
	catalog: string;
	/** Where the person may change (see `personMasks.ts`). */
	maskOf: (
		session: PhotoSession,
		face: FoundFace,
		control: JobControl,
	) => CoveringMask | Promise<CoveringMask>;
	/** Those that the phone makes itself, and how. */
	own?: ReadonlySet<string>;
	edit?: (
		session: PhotoSession,
		face: FoundFace,
		id: string,
	) => Promise<PhotoEdit | undefined>;
}

/** Looks for one person in the photo, which a model paints on them. */
export function PersonPresets({
	feature,
	catalog,
	maskOf,
	own,
	edit,
}: PersonPresetsProps) {
	const session = usePhotoSession();
	const label = featureLabel(feature);
	// `as const` keeps the exact route in the type; a plain string wouldn't do for a `JobRoute`.
	const route = `/image/${feature}` as const;
	return (
		<FacePicker staysAway={feature === "dress"}>
			{(face) => (
				<PresetPanel
					label={label}
					route={route}
					catalog={catalog}
					whom={face && `${face.box.x} ${face.box.y}`}
					own={own}
					edit={async ({ id }) => face && edit?.(session, face, id)}
					ask={async ({ prompt }) => {
						if (!face) return undefined;
						const mask = await session.work(label, async (control) =>
							maskOf(session, face, control),
						);
						// Without a mask no job is begun, as nothing would say where the server
						// may paint.
						if (!mask) return undefined;
						const options = { prompt };
						const repaint = { mask };
						return askForPhoto(session, { feature, route, options, repaint });
					}}
				/>
			)}
		</FacePicker>
	);
}
