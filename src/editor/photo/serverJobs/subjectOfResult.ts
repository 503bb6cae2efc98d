import { drawMask } from "../../../../engine/mask/maskPicture.ts";
import { modelEngine } from "../../../native/modelEngine.ts";
import {
	openLocalFile,
	writeLocalFile,
} from "../../../platform/files/localFiles.ts";
import { logWarning } from "../../../platform/log/appLog.ts";

/**
 * Models paint a background around whoever has none. Finds who they meant, on what they have got
 * of the photo, and gives the path of a mask over the result; nothing when nobody stands out.
 */
export async function subjectOfResult(
	path: string,
	sent: Blob,
): Promise<string | undefined> {
	try {
		const [before, result] = await Promise.all([
			createImageBitmap(sent),
			createImageBitmap(await openLocalFile(path)),
		]);
		const { width, height } = result;
		const canvas = new OffscreenCanvas(width, height);
		const context = canvas.getContext("2d");
		context?.drawImage(before, 0, 0, width, height);
		context?.drawImage(result, 0, 0);
		before.close();
		result.close();
		const picture = canvas.transferToImageBitmap();
		const subject = await modelEngine.calls.cutOutToCheck(picture);
		if (!subject) return undefined;
		const mask = `${path}.subject.png`;
		await writeLocalFile(mask, await drawMask(subject).convertToBlob());
		return mask;
	} catch (error) {
		// What was paid for is there all the same.
		logWarning("The background of a result stays", error);
		return undefined;
	}
}
