import { openSession } from "../../editor/video/openSession.ts";
import { whenTemplateIsFilled } from "./beginTemplateApply.ts";
import { TemplateApply } from "./templateApply.ts";

/** Opens a filled template, which may still be in the making. */
export async function openApply(projectFolder: string): Promise<TemplateApply> {
	await whenTemplateIsFilled(projectFolder);
	const session = await openSession(projectFolder);
	return TemplateApply.open(session).catch(async (error) => {
		await session.close();
		throw error;
	});
}
