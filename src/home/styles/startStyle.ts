import { pickMedia } from "../../media/gallery/pickMedia.ts";
import { canEditFilms, howToEditFilms } from "../../native/filmSupport.ts";
import { showErrorToast } from "../../ui/overlay/toasts.ts";
import { processUi } from "../../ui/process/processUi.ts";
import { navigateToRoute } from "../../ui/routes/routes.tsx";
import { projectItems } from "../projects/projectItems.ts";
import { selectStyleProject } from "./selectStyleProject.tsx";

/** By its id, or what finds it out once there is something to show in it. */
type Style = string | (() => Promise<string | undefined>);

/**
 * From a tap on a style to a film or photo of the user's in it: a new one, or one that they have
 * tried other styles on.
 */
export async function startStyle(style: Style): Promise<void> {
	if (!canEditFilms()) return showErrorToast(howToEditFilms());
	const earlier = (projectItems().value ?? []).filter(
		({ kind }) => kind === "aiVideoFilter",
	);
	if (!earlier.length) return startAnew(style);
	const projectFolder = await selectStyleProject(
		earlier,
		() => void startAnew(style),
	);
	if (projectFolder) await open(style, projectFolder);
}

/** Call it straight from a tap. */
async function startAnew(style: Style): Promise<void> {
	const opener = import("./beginStyleProject.ts");
	opener.catch(() => {});
	const [picked] = await pickMedia();
	if (!picked) return;
	const loaded = await processUi(() => opener);
	let projectFolder: string | undefined;
	await loaded?.processPicked(async () => {
		projectFolder = await loaded.beginStyleProject(picked);
	});
	if (projectFolder) await open(style, projectFolder);
}

async function open(style: Style, projectFolder: string): Promise<void> {
	const wanted = typeof style === "string" ? style : await style();
	if (wanted)
		await navigateToRoute("page_result_aivideofilter", {
			projectFolder,
			style: wanted,
		});
}
