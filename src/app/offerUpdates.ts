import { updateReady } from "../platform/offline/appUpdate.ts";
import { layers } from "../ui/overlay/layerStack.ts";
import { askToUpdate } from "./UpdateNotice.tsx";

/** Offers a newer version once, as soon as the user is at home and busy with nothing. */
export function offerUpdates(): void {
	let offered = false;
	const offer = async () => {
		if (offered || !updateReady.value || layers.open.length > 0) return;
		offered = true;
		const agreed = await askToUpdate();
		if (!agreed) return;
		// The closed dialog still takes its step back, which would end a loading that has begun.
		await layers.settled();
		location.reload();
	};
	updateReady.listen(offer);
	layers.listen(offer);
	void offer();
}
