import { useEffect, useState } from "react";
import { sizeAfter } from "../../../../../engine/photo/photoEdit.ts";
import { PriceButton } from "../../../../jobs/PriceButton.tsx";
import { appStrings } from "../../../../l10n/appStrings.ts";
import { ValueNotifier } from "../../../../platform/notifier.ts";
import { Strip } from "../../../../ui/components/Strip.tsx";
import { CropFormatButtons } from "../../../crop/CropFormatButtons.tsx";
import { CropFrame } from "../../../crop/CropFrame.tsx";
import { type CropFormat, cropFormats } from "../../../crop/cropFormats.ts";
import { OnPicture } from "../../../tools/OnPicture.tsx";
import { askForPhoto } from "../../serverJobs/askForPhoto.ts";
import { keepResult } from "../../serverJobs/keepResult.ts";
import { withRoom } from "../../serverJobs/resultEdit.ts";
import type { PhotoTool } from "../../session/photoSession.ts";
import { usePhotoSession } from "../../usePhotoSession.ts";
import { useAsking } from "../ai/useAsking.ts";
import { areaIn, frameAround, holdsPhoto, wholeRoom } from "./beyondSides.ts";
import styles from "./outPaint.module.css";

const route = "/image/outPaint";

/** Lets the photo go on beyond its sides, as far as a frame reaches. */
export const outPaint: PhotoTool = {
	name: "outPaint",
	icon: "outpaint",
	route,
	Panel: OutPaintPanel,
};

function OutPaintPanel() {
	const session = usePhotoSession();
	const [photo, setPhoto] = useState(session.size.value);
	const [format, setFormat] = useState<CropFormat>("free");
	const [framed, setFramed] = useState(() => frameAround());
	const [area] = useState(() => new ValueNotifier(framed.frame));
	const [isDone, setDone] = useState(false);
	const { room, ratio } = framed;
	const beyond = areaIn(framed.frame, room, photo);
	const isWider = beyond.width > 1 || beyond.height > 1;

	const choose = (format: CropFormat) => {
		const shape = cropFormats[format];
		const next = frameAround(shape && shape / (photo.width / photo.height));
		area.value = next.frame;
		setFormat(format);
		setFramed(next);
		setDone(false);
	};
	const expand = async () => {
		// The server gets the photo without the room around it.
		session.tryEdit(undefined);
		const edit = await askForPhoto(session, {
			feature: "outPaint",
			route,
			options: {},
			repaint: { beyond },
		});
		if (!edit) return;
		// It was paid for: a next frame goes around it.
		await keepResult(session, "outPaint", edit);
		setPhoto(sizeAfter(photo, edit));
		setDone(true);
	};
	const { isAsking, ask } = useAsking(isWider && !isDone ? expand : undefined);
	// The frame needs room around the photo, also after work that has led to nothing.
	useEffect(() => {
		if (isDone || isAsking) return;
		session.tryEdit(undefined, withRoom(photo, wholeRoom(room)));
	}, [session, photo, room, isDone, isAsking]);
	return (
		<>
			{!isDone && !isAsking && (
				<OnPicture toolbox={session.toolbox}>
					<CropFrame
						area={area}
						ratio={ratio}
						onChange={(frame) => {
							if (holdsPhoto(frame, room)) setFramed({ ...framed, frame });
							// What would cut something off springs back.
							else area.value = framed.frame;
						}}
					/>
				</OnPicture>
			)}
			{!isDone && (
				<div className={styles.begin}>
					<PriceButton
						label={appStrings.expand}
						route={route}
						disabled={!isWider || isAsking}
						onClick={ask}
					/>
				</div>
			)}
			<div className={styles.formats} inert={isAsking}>
				<Strip label={appStrings.expand} selected={format}>
					<CropFormatButtons chosen={format} onChoose={choose} />
				</Strip>
			</div>
		</>
	);
}
