import { useEffect, useState } from "react";
import { sizeAfter } from "../../../../../engine/photo/photoEdit.ts";
import { PriceButton } from "../../../../jobs/PriceButton.tsx";
import { appStrings } from "../../../../l10n/appStrings.ts";
import { useExpansion } from "../../../expand/useExpansion.tsx";
import { OnPicture } from "../../../tools/OnPicture.tsx";
import { askForPhoto } from "../../serverJobs/askForPhoto.ts";
import { keepResult } from "../../serverJobs/keepResult.ts";
import { withRoom } from "../../serverJobs/resultEdit.ts";
import type { PhotoTool } from "../../session/photoSession.ts";
import { usePhotoSession } from "../../usePhotoSession.ts";
import { useWholeInSight } from "../../useWholeInSight.ts";
import { useAsking } from "../ai/useAsking.ts";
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
	useWholeInSight();
	const [photo, setPhoto] = useState(session.size.value);
	const { beyond, room, frame, margin, shapes, startAnew } = useExpansion(
		photo,
		(room) => session.tryEdit(undefined, withRoom(photo, room)),
	);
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
		const larger = sizeAfter(photo, edit);
		setPhoto(larger);
		startAnew(larger);
	};
	const { isAsking, ask } = useAsking(beyond && room ? expand : undefined);
	// The frame needs room around the photo, also after work that has led to nothing.
	useEffect(() => {
		if (room && !isAsking) session.tryEdit(undefined, withRoom(photo, room));
	}, [session, photo, room, isAsking]);
	return (
		<>
			{!isAsking && <OnPicture toolbox={session.toolbox}>{frame}</OnPicture>}
			<div className={styles.panel} inert={isAsking}>
				{margin}
				<div className={styles.row}>
					{room && (
						<PriceButton
							label={appStrings.expand}
							route={route}
							disabled={!beyond || isAsking}
							onClick={ask}
						/>
					)}
					{shapes}
				</div>
			</div>
		</>
	);
}
