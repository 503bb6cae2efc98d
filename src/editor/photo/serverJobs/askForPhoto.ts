import type { PhotoEdit } from "../../../../engine/photo/photoEdit.ts";
import type {
	JobFile,
	JobOptions,
	JobRoute,
} from "../../../../protocol/jobs.ts";
import { CloudOfflineError } from "../../../backend/storage/cloudStorage.ts";
import type { RepaintedPart } from "../../../jobs/appJob.ts";
import { featureLabel } from "../../../jobs/featureLabel.ts";
import type { JobSource } from "../../../jobs/startJob.ts";
import type { Feature } from "../../../project/feature.ts";
import { pictureWithRoom } from "../../expand/pictureWithRoom.ts";
import type { PhotoSession } from "../session/photoSession.ts";
import { askForFile } from "./askForFile.ts";
import {
	type CoveringMask,
	mostPixels,
	partToRepaint,
	placesToRepaint,
} from "./partToRepaint.ts";
import { resultEdit } from "./resultEdit.ts";

interface PhotoJobRequest<Route extends JobRoute> {
	/** The open tool. */
	feature: Feature;
	/** Its kind takes the photo as "image". */
	route: Route;
	options: JobOptions<Route>;
	/** What else it takes, such as a second photo. */
	files?: Partial<Omit<Record<JobFile<Route>, JobSource>, "image" | "mask">>;
	/**
	 * For a model that paints anew: it gets only as much of the photo as it can make use of, and
	 * what it makes lies over the photo, which keeps its size and all that was not meant.
	 */
	repaint?: {
		/** Where it may paint. Without it, everywhere. */
		mask?: CoveringMask;
		/** The same for several places, which it sees beside each other. */
		masks?: readonly CoveringMask[];
		/** It paints what the photo shows beyond its sides, as far as this area reaches. */
		beyond?: RepaintedPart;
		onlyColors?: boolean;
	};
}

/**
 * Has the server work on the photo as it stands, for the open tool, and ends with that. Gives an
 * edit that shows the result; nothing when there is none, which the user has been told.
 */
export const askForPhoto = <Route extends JobRoute>(
	session: PhotoSession,
	{ feature, route, options, files, repaint }: PhotoJobRequest<Route>,
): Promise<PhotoEdit | undefined> =>
	session.work(featureLabel(feature), async (control) => {
		// Nobody waits for a large photo to be written to hear that it can't be sent.
		if (!navigator.onLine) throw new CloudOfflineError();
		// The tool that was open before may have shown another one until now.
		await session.whenShown();
		const size = session.size.value;
		let part: RepaintedPart | undefined;
		let sent: Record<string, JobSource>;
		if (repaint) {
			const { mask, masks, beyond, onlyColors } = repaint;
			const taken = beyond
				? { part: beyond, files: await withRoomFor(beyond, session) }
				: masks
					? await placesToRepaint(session, masks)
					: await partToRepaint(session, mask);
			sent = taken.files;
			part = { ...taken.part, onlyColors };
		} else sent = { image: await session.exportPhoto() };
		const all = { ...files, ...sent } as Record<JobFile<Route>, JobSource>;
		const request = { feature, route, files: all, options };
		const { image } = sent;
		const original = image instanceof File ? image : undefined;
		const use = (path: string) => resultEdit(path, size, part, original);
		return askForFile(session, request, control, use, part);
	});

async function withRoomFor(
	beyond: RepaintedPart,
	{ history, size: { value: size } }: PhotoSession,
) {
	const whole = { x: 0, y: 0, width: 1, height: 1 };
	const pixels = mostPixels / (beyond.width * beyond.height);
	const { picture } = await history.detail(whole, pixels, size);
	return pictureWithRoom(picture, beyond);
}
