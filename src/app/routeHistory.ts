import { setFunnelContext } from "../platform/analytics/funnelContext.ts";
import { layers } from "../ui/overlay/layerStack.ts";
import { pageFromRouteName } from "../ui/routes/appPage.ts";
import { flowOfRoute } from "../ui/routes/routes.tsx";

/** Tells analytics which part of the app is in use. */
export function followRoutes(): void {
	layers.observe((_action, layer) => {
		if (layer.options.kind === "panel") return;
		const screen = [...layers.open]
			.reverse()
			.find(({ options }) => options.name);
		const page = pageFromRouteName(screen?.options.name ?? "");
		setFunnelContext({ funnel: page && flowOfRoute(page) });
	});
}
