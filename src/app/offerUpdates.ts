import { conversions } from "../editor/jobs/conversions.ts";
import { updateReady } from "../platform/offline/appUpdate.ts";
import { busy } from "../ui/overlay/busy.ts";
import { layers } from "../ui/overlay/layerStack.ts";
import { askToUpdate } from "./UpdateNotice.tsx";

/** Offers a newer version once, as soon as the user is at home and busy with nothing. */
export function offerUpdates(): void {
	let offered = false;
	const offer = async () => {
		if (offered || !updateReady.value || layers.open.length > 0) return;
		if (isWorking()) return;
		offered = true;
		const agreed = await askToUpdate();
		if (!agreed) return;
		// The closed dialog still takes its step back, which would end a loading that has begun.
		await layers.settled();
		// Files may have been picked under the question.
		await whenAtRest();
		location.reload();
	};
	for (const news of [updateReady, layers, busy, conversions.running])
		news.listen(offer);
	void offer();
}

/** Whether anything runs that a new start would end. */
const isWorking = () => busy.isRunning || conversions.running.value.length > 0;

function whenAtRest(): Promise<void> {
	return new Promise((resolve) => {
		const look = () => {
			if (isWorking()) return;
			for (const end of endings) end();
			resolve();
		};
		const endings = [busy, conversions.running].map((it) => it.listen(look));
		look();
	});
}
