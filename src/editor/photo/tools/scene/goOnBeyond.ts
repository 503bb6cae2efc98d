import { findBorder } from "../../../../../engine/fill/findBorder.ts";
import type { Margins, Sides } from "../../../../../engine/fill/growRaster.ts";
import type { MaskPicture } from "../../../../../engine/mask/maskPicture.ts";
import { readableCanvas } from "../../../../../engine/media/readableCanvas.ts";
import { sizeAfter } from "../../../../../engine/photo/photoEdit.ts";
import {
	type Size,
	sizeWithin,
} from "../../../../../engine/render/placement.ts";
import { whoDoes } from "../../../../jobs/whoDoes.ts";
import { appStrings } from "../../../../l10n/appStrings.ts";
import { modelEngine } from "../../../../native/modelEngine.ts";
import { logError } from "../../../../platform/log/appLog.ts";
import { UserMessageError } from "../../../../ui/process/uiErrors.ts";
import { facesOf } from "../../faces/facesOf.ts";
import { askForPhoto } from "../../serverJobs/askForPhoto.ts";
import { keepResult } from "../../serverJobs/keepResult.ts";
import type { PhotoSession } from "../../session/photoSession.ts";
import {
	type CutOff,
	cutOffBy,
	hiddenBy,
	needsSubject,
	nothingCutOff,
	withFaces,
	withMargins,
} from "./beyondSides.ts";

const maskSide = 1024;
/** Borders are looked for at this size. */
const borderSide = 800;

/**
 * Shows what a photo may look like beyond its sides. The phone fills them with what lies near;
 * where there is a service, that paints them better afterwards. `elsewhere` gives a frame that
 * leaves out sides which turned out poor, if there is one. Gives the size of the photo as
 * it stands then without the open tool; nothing when it was cancelled or has failed.
 */
export async function goOnBeyond(
	session: PhotoSession,
	photo: Size,
	margins: Margins,
	elsewhere: (poor: Sides) => Margins | undefined,
): Promise<Size | undefined> {
	const route = "/image/outPaint";
	const isByPhone = whoDoes(route) === "phone";
	const filled = await session.work(appStrings.expand, async ({ signal }) => {
		const { subject, border } = await findApart(session);
		signal.throwIfAborted();
		// Nobody has seen the legs and wheels that would be there.
		if (
			isByPhone &&
			subject &&
			needsSubject(margins, cutOffBy(subject, border))
		)
			throw new UserMessageError(appStrings.subjectCutOff);
		const grow = async (margins: Margins) => {
			const hidden = hiddenBy(margins, border);
			const apart = { subject, border: hidden };
			const { path, poor } = await session.grow(margins, apart);
			const edit = withMargins(photo, margins, path, hidden);
			return { edit, poor, isPoor: isAny(poor) };
		};
		const grown = await grow(margins);
		if (!grown.isPoor || !isByPhone) return grown;
		signal.throwIfAborted();
		const others = elsewhere(grown.poor);
		const again = others && (await grow(others));
		if (!again || again.isPoor)
			throw new UserMessageError(appStrings.tooMuchDetail);
		return again;
	});
	if (!filled) return undefined;
	const { edit, isPoor } = filled;
	if (isByPhone) {
		session.tryEdit(edit);
		return photo;
	}
	// The service gets the photo as it stands.
	await session.addStep("outPaint", edit);
	const { made } = session.step;
	const size = sizeAfter(photo, edit);
	const better = await askForPhoto(session, {
		feature: "outPaint",
		route,
		options: {},
		repaint: { mask: maskBeside(margins, size) },
	});
	// Whoever has left the editor finds the service's work over it.
	if (session.isClosed) return undefined;
	if (session.step.made === made) void session.giveUpStep();
	if (!better) {
		if (isPoor) return undefined;
		session.tryEdit(edit);
		return photo;
	}
	// It was paid for: a next frame goes around it.
	const { retouch } = better;
	await keepResult(session, "outPaint", { ...edit, retouch });
	return size;
}

/** On which sides of the photo as it stands its subject is cut off. */
export async function findCutOff(session: PhotoSession): Promise<CutOff> {
	const { subject, border } = await findApart(session);
	return subject ? cutOffBy(subject, border) : nothingCutOff;
}

const isAny = (sides: Sides) => Object.values(sides).some((side) => side);

async function findApart(session: PhotoSession) {
	const photo = await session.picture();
	const { width, height } = sizeWithin(photo, borderSide);
	const { context } = readableCanvas({ width, height }, "high");
	context.drawImage(photo, 0, 0, width, height);
	photo.close();
	const lines = findBorder(context.getImageData(0, 0, width, height));
	const border = {
		top: lines.top / height,
		right: lines.right / width,
		bottom: lines.bottom / height,
		left: lines.left / width,
	};
	return { border, subject: await findSubject(session) };
}

/** What must not be seen twice: also the faces of those who stand beside the subject. */
async function findSubject(
	session: PhotoSession,
): Promise<MaskPicture | undefined> {
	try {
		const subject = await modelEngine.calls.subjectOf(await session.picture());
		return withFaces(subject, await facesOf(session));
	} catch (error) {
		// Without a connection the models may be missing: landscapes go on all the same.
		logError("No subject was looked for in a photo that gets larger", error);
		return undefined;
	}
}

function maskBeside(
	{ top, right, bottom, left }: Margins,
	photo: Size,
): OffscreenCanvas {
	const { width, height } = sizeWithin(photo, maskSide);
	const canvas = new OffscreenCanvas(width, height);
	const context = canvas.getContext("2d") as OffscreenCanvasRenderingContext2D;
	const [across, down] = [
		width / (1 + left + right),
		height / (1 + top + bottom),
	];
	context.fillRect(0, 0, width, height);
	context.clearRect(left * across, top * down, across, down);
	return canvas;
}
