import { modelEngine } from "../../../native/modelEngine.ts";
import type { Look } from "../../mask/lookInto.ts";
import { oncePerStep } from "../session/oncePerStep.ts";
import type { PhotoSession } from "../session/photoSession.ts";

const knowledgeOf = oncePerStep(async (session, onLoading) =>
	modelEngine.calls.knowPicture(await session.picture(), onLoading),
);

/** Finds out what lies where in the photo as it stands, without what the open tool tries. */
export const lookAtPhoto =
	(session: PhotoSession): Look =>
	async (onLoading) => {
		const [known, picture] = await Promise.all([
			knowledgeOf(session, onLoading),
			session.picture(),
		]);
		return { picture, ...known };
	};
