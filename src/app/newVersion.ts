import { conversions } from "../editor/jobs/conversions.ts";
import { updateReady } from "../platform/offline/appUpdate.ts";
import { busy } from "../ui/overlay/busy.ts";
import { layers } from "../ui/overlay/layerStack.ts";
import { type Concern, isWorking } from "./speakUp.ts";
import { askToUpdate } from "./UpdateNotice.tsx";

/** Offers to start a newer version now. Whoever has other things to do gets it at the next start. */
export const newVersion: Concern = {
	isDue: () => updateReady.value,
	news: updateReady,
	async say() {
		const agreed = await askToUpdate();
		if (!agreed) return;
		// The closed dialog still takes its step back, which would end a loading that has begun.
		await layers.settled();
		// Files may have been picked under the question.
		await whenAtRest();
		location.reload();
	},
};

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
