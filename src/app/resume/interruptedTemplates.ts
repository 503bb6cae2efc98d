import { listLocalFiles } from "../../platform/files/localFiles.ts";
import { ValueNotifier } from "../../platform/notifier.ts";
import { whenProjectIsFree } from "../../project/projectLock.ts";
import type { Concern } from "../speakUp.ts";

/** The projects of filled templates over which the app was closed. */
const interrupted = new ValueNotifier<readonly string[]>([]);

/** What is done so soon needs no word that it is on its way. */
const soonMs = 3000;

/** Looks for templates whose film was never seen, once the app has started. */
export async function findInterrupted(): Promise<void> {
	const isRecord = (path: string) => path.endsWith("/template_apply.json");
	if (!listLocalFiles("projects/").some(isRecord)) return;
	const { listUnseen, readUnseen, statusOf } = await import(
		"../../templates/apply/unseenFilms.ts"
	);
	const offer = async (folder: string) => {
		// Another tab may show it.
		await whenProjectIsFree(folder);
		if (await readUnseen(folder))
			interrupted.value = [...interrupted.value, folder];
	};
	const folders = await listUnseen();
	const isAtWork = (folder: string) => statusOf(folder) === "processing";
	for (const folder of folders) if (!isAtWork(folder)) void offer(folder);
	const newest = folders.find(isAtWork);
	if (newest) setTimeout(offer, soonMs, newest);
}

let isOffering = false;

/** Leads back to a template that was being filled when the app was closed. */
export const interruptedTemplates: Concern = {
	goesOn: true,
	news: interrupted,
	isDue: () => !isOffering && interrupted.value.length > 0,
	async say() {
		isOffering = true;
		const [folder = "", ...others] = interrupted.value;
		const { offerTemplate } = await import("./TemplateResumeDialog.tsx");
		await offerTemplate(folder).finally(() => {
			isOffering = false;
			interrupted.value = others;
		});
	},
};
