/*
 * Listens to the layer stack: a change to a layer that is no panel goes into the debug events, and
 * the funnel is then set from what is open at that moment.
 */
import { setFunnelContext } from "../platform/analytics/funnelContext.ts";
import { recordDebugEvent } from "../platform/log/agentMode.ts";
import { layers } from "../ui/overlay/layerStack.ts";
import { pageFromRouteName } from "../ui/routes/appPage.ts";
import { flowOfRoute } from "../ui/routes/routes.tsx";

/** Tells automation where the app goes, and analytics which part of the app is in use. */
export function followRoutes(): void {
	layers.observe((action, layer, other) => {
		if (layer.options.kind === "panel") return;
		const route = layer.options.name;
		const previous = other?.options.name;
		recordDebugEvent("routes", {
			action,
			...(route && { route }),
			...(previous && { previous }),
		});
		// The last named layer counts, so a nameless dialog above the settings leaves the funnel
		// on them.
		const screen = [...layers.open]
			.reverse()
			.find(({ options }) => options.name);
		const page = pageFromRouteName(screen?.options.name ?? "");
		const args = screen?.options.saved?.args;
		setFunnelContext({ funnel: page && flowOfRoute(page, args) });
	});
}
