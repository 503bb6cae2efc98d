import { EditorJobs } from "./editorJobs.ts";

/** Picked videos that are being converted: nobody waits for them but those who picked them. */
export const conversions = new EditorJobs();

/** Resolves as soon as something is being converted. */
export function whenConverting(): Promise<void> {
	return new Promise((resolve) => {
		const look = () => {
			if (!conversions.running.value.length) return;
			stop();
			resolve();
		};
		const stop = conversions.running.listen(look);
		queueMicrotask(look);
	});
}
