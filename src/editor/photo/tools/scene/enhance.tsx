import { useState } from "react";
import { sizeAfter } from "../../../../../engine/photo/photoEdit.ts";
import type { Size } from "../../../../../engine/render/placement.ts";
import { handleProcessUiError } from "../../../../ui/process/processUi.ts";
import { keepInside } from "../../../../ui/zoom/viewTransform.ts";
import { facesOf } from "../../faces/facesOf.ts";
import { askForPhoto } from "../../serverJobs/askForPhoto.ts";
import { withStrength } from "../../serverJobs/resultEdit.ts";
import type { PhotoSession, PhotoTool } from "../../session/photoSession.ts";
import { usePhotoSession } from "../../usePhotoSession.ts";
import { OneTapPanel } from "../ai/OneTapPanel.tsx";

const route = "/image/enhance";

/** Makes a photo sharper, and a small one larger. */
export const enhance: PhotoTool = {
	name: "enhance",
	icon: "enhance2",
	remoteFlag: "is_enhance",
	route,
	Panel: EnhancePanel,
};

function EnhancePanel() {
	const session = usePhotoSession();
	const [growth, setGrowth] = useState<string>();
	return (
		<OneTapPanel
			route={route}
			result={growth && <bdi dir="ltr">{growth}</bdi>}
			make={async () => {
				const middle = middleOfFace(session);
				const before = session.size.value;
				const edit = await askForPhoto(session, {
					feature: "enhance",
					route,
					options: {},
				});
				if (!edit) return undefined;
				const after = sizeAfter(before, edit);
				if (after.width > before.width)
					setGrowth(`${inPixels(before)} → ${inPixels(after)}`);
				// Until the photo shows it, going back would take it for nothing.
				showUpClose(session, after, middle).catch(handleProcessUiError);
				return (share) => withStrength(edit, share);
			}}
		/>
	);
}

const inPixels = ({ width, height }: Size) => `${width} × ${height}`;

/** Nobody sees more pixels than the screen has: the photo comes nearer, until they count. */
const [leastScale, mostScale] = [2, 4];

async function showUpClose(
	session: PhotoSession,
	size: Size,
	looking: Promise<{ x: number; y: number }>,
): Promise<void> {
	const middle = await looking;
	const photo = session.toolbox.picture.value;
	if (!photo || !session.toolbox.open.value) return;
	const { clientWidth: width, clientHeight: height } = photo;
	const scale = Math.min(
		mostScale,
		Math.max(leastScale, size.width / (width * devicePixelRatio)),
	);
	const [x, y] = [
		(0.5 - middle.x) * width * scale,
		(0.5 - middle.y) * height * scale,
	];
	session.view.value = keepInside({ x, y, scale }, width, height, mostScale);
	const near = devicePixelRatio * scale;
	await session.showAt(width * near, height * near);
}

/** Where people look first; the middle of a photo without faces. */
async function middleOfFace(
	session: PhotoSession,
): Promise<{ x: number; y: number }> {
	const [face] = await facesOf(session).catch(() => []);
	if (!face) return { x: 0.5, y: 0.5 };
	const { x, y, width, height } = face.box;
	return { x: x + width / 2, y: y + height / 2 };
}
