import type { People } from "../../../engine/fill/people/bystanders.ts";
import type { FoundFace } from "../../../engine/models/faces/findFaces.ts";
import { modelEngine } from "../../native/modelEngine.ts";
import { logError } from "../../platform/log/appLog.ts";

/** Who is in a picture from which something goes, so that nobody is copied into its place. */
export async function peopleIn(
	findFaces: () => Promise<readonly FoundFace[]>,
	picture: () => Promise<ImageBitmap>,
): Promise<People | undefined> {
	try {
		const faces = (await findFaces()).map(({ box }) => box);
		if (!faces.length) return undefined;
		const bodies = await modelEngine.calls.findPeople(await picture());
		return { faces, bodies };
	} catch (error) {
		// Without a connection the models may be missing: things can be erased all the same.
		logError("Nobody was looked for in a picture", error);
		return undefined;
	}
}
