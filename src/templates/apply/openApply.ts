import { openSession } from "../../editor/video/openSession.ts";
import {
	changeProjectConfig,
	deleteProjectFolder,
	isProject,
} from "../../project/folders/projectFolders.ts";
import { whenTemplateIsFilled } from "./beginTemplateApply.ts";
import { LostTemplateError, TemplateApply } from "./templateApply.ts";

/**
 * Opens a filled template, which may still be in the making. Where nobody knows the template any
 * more, it is a film like any other from then on.
 */
export async function openApply(projectFolder: string): Promise<TemplateApply> {
	await whenTemplateIsFilled(projectFolder);
	if (!isProject(projectFolder)) {
		// The page was closed while it was being made: the user fills the template again.
		await deleteProjectFolder(projectFolder);
		throw new Error(`${projectFolder} was never whole`);
	}
	const session = await openSession(projectFolder);
	return TemplateApply.open(session).catch(async (error) => {
		await session.close();
		if (error instanceof LostTemplateError)
			await changeProjectConfig(projectFolder, { templateApply: false });
		throw error;
	});
}
