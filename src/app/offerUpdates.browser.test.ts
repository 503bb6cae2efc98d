import { expect, test } from "vitest";
import { conversions } from "../editor/jobs/conversions.ts";
import { updateReady } from "../platform/offline/appUpdate.ts";
import { busy } from "../ui/overlay/busy.ts";
import { layers } from "../ui/overlay/layerStack.ts";
import { offerUpdates } from "./offerUpdates.ts";

test("a newer version is offered once nothing runs that it would end", async () => {
	const saving = busy.begin(undefined, 0);
	let converted = () => {};
	const converting = conversions.run({
		...{ title: "", purpose: "holiday.avi" },
		work: () =>
			new Promise<void>((done) => {
				converted = done;
			}),
	});
	offerUpdates();
	updateReady.value = true;
	saving.end();
	expect(layers.open).toHaveLength(0);
	converted();
	await converting;
	expect(layers.open).toHaveLength(1);
});
