import type { FoundFace } from "../../../../engine/models/faces/findFaces.ts";
import type { OnLoading } from "../../../../engine/models/models.ts";
import { modelEngine } from "../../../native/modelEngine.ts";
import { writeLocalFile } from "../../../platform/files/localFiles.ts";
import { readStored } from "../../../platform/files/readStored.ts";
import { oncePerStep } from "../session/oncePerStep.ts";
import type { PhotoSession } from "../session/photoSession.ts";
import { foundFacesOf } from "./foundFacesOf.ts";

type Faces = readonly FoundFace[];

/**
 * The faces of the photo as it stands, without what the open tool tries; the largest first.
 * Each step of the photo is looked into once, also when the project is opened again.
 */
export const facesOf = oncePerStep(findOrRead);

async function findOrRead(
	session: PhotoSession,
	onLoading: OnLoading,
): Promise<Faces> {
	const { step } = session;
	const path = `${session.projectFolder}meta/${step.number}/faces.json`;
	// The first step is always the same photo.
	const isKnown = step.number === 0 || step.analyzed.includes("facePoints");
	const known = isKnown && (await readStored(path, foundFacesOf));
	if (known) return known;
	const faces = await modelEngine.calls.findFaces(
		await session.picture(),
		onLoading,
	);
	await writeLocalFile(path, JSON.stringify(faces));
	session.noteAnalysis(step, "facePoints");
	return faces;
}
