import { useEffect, useEffectEvent, useRef, useState } from "react";
import { PriceButton } from "../../../../jobs/PriceButton.tsx";
import { appStrings } from "../../../../l10n/appStrings.ts";
import { ValueNotifier } from "../../../../platform/notifier.ts";
import { Strip } from "../../../../ui/components/Strip.tsx";
import { CropFormatButtons } from "../../../crop/CropFormatButtons.tsx";
import { CropFrame } from "../../../crop/CropFrame.tsx";
import { type CropFormat, cropFormats } from "../../../crop/cropFormats.ts";
import { OnPicture } from "../../../tools/OnPicture.tsx";
import type { PhotoTool } from "../../session/photoSession.ts";
import { usePhotoSession } from "../../usePhotoSession.ts";
import { useAsking } from "../ai/useAsking.ts";
import {
	type CutOff,
	eitherOf,
	frameAround,
	holdsPhoto,
	marginsOf,
	needsSubject,
	nothingCutOff,
	withMargins,
} from "./beyondSides.ts";
import { findCutOff, goOnBeyond } from "./goOnBeyond.ts";
import styles from "./outPaint.module.css";

const route = "/image/outPaint";

/** Where a photo gets more bare ground below it than this, by its height, little else is seen. */
const mostGround = 1.3;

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
	const margins = marginsOf(framed.frame, room, photo);
	const [cutOff, setCutOff] = useState(nothingCutOff);
	const [sought] = useState(() => findCutOff(session));
	const isWider = Object.values(margins).some((margin) => margin > 0);

	/** The frame stands where it was put by itself. */
	const isUntouched = useRef(true);
	const frameFor = (format: CropFormat, around: CutOff) => {
		const shape = cropFormats[format];
		return frameAround(shape && shape / (photo.width / photo.height), around);
	};
	const choose = (format: CropFormat, around = cutOff) => {
		const next = frameFor(format, around);
		area.value = next.frame;
		isUntouched.current = true;
		setFormat(format);
		setFramed(next);
		setDone(false);
		return next;
	};
	const leaveRoom = useEffectEvent((found: CutOff) => {
		setCutOff(found);
		if (isUntouched.current) choose(format, found);
	});
	useEffect(() => void sought.then(leaveRoom), [sought]);
	useEffect(
		() =>
			area.listen(() => {
				session.toolbox.refusal.value = undefined;
			}),
		[session, area],
	);
	const expand = async () => {
		// It ends with the tool, as all that follows.
		const found = await session.work(appStrings.expand, () => sought);
		if (!found) return;
		// Whoever was quicker than the search gets the place that it has found.
		const isFree = isUntouched.current;
		const { frame, room } = isFree ? choose(format, found) : framed;
		isUntouched.current = false;
		const margins = marginsOf(frame, room, photo);
		const size = await goOnBeyond(session, photo, margins, (poor) => {
			if (!isFree) return undefined;
			const left = eitherOf(found, poor);
			const { frame, room } = frameFor(format, left);
			const others = marginsOf(frame, room, photo);
			const isBare = others.bottom > mostGround;
			return isBare || needsSubject(others, left) ? undefined : others;
		});
		if (!size) return;
		setPhoto(size);
		setDone(true);
	};
	const { isAsking, ask } = useAsking(isWider && !isDone ? expand : undefined);
	// The frame needs room around the photo, also after work that has led to nothing.
	useEffect(() => {
		if (isDone || isAsking) return;
		const { x, y } = room;
		const sides = { top: y, right: x, bottom: y, left: x };
		session.tryEdit(undefined, withMargins(photo, sides));
	}, [session, photo, room, isDone, isAsking]);
	return (
		<>
			{!isDone && !isAsking && (
				<OnPicture toolbox={session.toolbox}>
					<CropFrame
						area={area}
						ratio={ratio}
						onChange={(frame) => {
							isUntouched.current = false;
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
