import { useMemo } from "react";
import { editPickedMedia } from "../../home/picker/editPickedMedia.ts";
import { editPickedPhoto } from "../../home/picker/editPickedPhoto.ts";
import { appLocale } from "../../l10n/appLocale.ts";
import { appStrings } from "../../l10n/appStrings.ts";
import { languageTag } from "../../l10n/locales.ts";
import { logAnalyticsEvent } from "../../platform/analytics/logAnalyticsEvent.ts";
import { logInfo, logWarning } from "../../platform/log/appLog.ts";
import { remoteUiTexts } from "../../remoteUi/flow/flowTexts.ts";
import {
	defaultWalkthrough,
	loadRemoteFlow,
} from "../../remoteUi/flow/loadFlow.ts";
import {
	type OnFlowDone,
	RemoteOnboardingFlow,
} from "../../remoteUi/flow/RemoteOnboardingFlow.tsx";
import type { RemoteFlow } from "../../remoteUi/flow/remoteFlow.ts";
import { Button } from "../../ui/components/Button.tsx";
import { type Layer, layers } from "../../ui/overlay/layerStack.ts";
import { useLayer } from "../../ui/overlay/useLayer.ts";
import { navigateToRoute } from "../../ui/routes/routes.tsx";
import { useValue } from "../../ui/useNotifier.ts";
import { handleRemoteUiAction } from "./handleRemoteUiAction.ts";
import styles from "./Walkthrough.module.css";

/** Shows the tour over whatever is open, once it is there and `isWanted` still; answers with its layer. */
export async function showWalkthrough(
	placement: string,
	isWanted = () => true,
): Promise<Layer | undefined> {
	logInfo(`Showing local walkthrough for placement: ${placement}`);
	const content = await buildWalkthrough();
	if (!isWanted()) return undefined;
	return layers.show({ kind: "screen", name: "/walkthrough", content });
}

/** Shows the usual tour, or one of a name that only leads to what comes after it; resolves once it is over. */
export async function showTour(name?: string): Promise<void> {
	const content = await buildWalkthrough(name);
	await layers.show({ kind: "screen", name: "/walkthrough", content }).closed;
}

/** The tour as a screen: the newest that is here. Without any, a way on. */
async function buildWalkthrough(name?: string) {
	logAnalyticsEvent("wt_tour_start");
	try {
		const flow = await loadRemoteFlow(name ?? defaultWalkthrough);
		return <Walkthrough flow={flow} leadsOn={!name} />;
	} catch (error) {
		logWarning(
			`rfw flow "${defaultWalkthrough}" failed to load; using fallback`,
			error,
		);
		return <SingleButtonPage />;
	}
}

function Walkthrough({
	flow,
	leadsOn,
}: {
	flow: RemoteFlow;
	leadsOn: boolean;
}) {
	const layer = useLayer();
	const language = languageTag(useValue(appLocale));
	const texts = useMemo(
		() => remoteUiTexts(flow.copy, language),
		[flow, language],
	);
	const end: OnFlowDone = (event, { kind }) => {
		logAnalyticsEvent("wt_tour_done");
		layer.close();
		if (event === "skip" || !leadsOn) return;
		if (kind === "templates") void navigateToRoute("page_browse_templates");
		// To the first film or photo: the browser opens its chooser only from a tap.
		else void (kind === "photo" ? editPickedPhoto() : editPickedMedia());
	};
	return (
		<RemoteOnboardingFlow
			flow={flow}
			texts={texts}
			fallbackPage={() => <SingleButtonPage />}
			onEvent={handleRemoteUiAction}
			onDone={end}
		/>
	);
}

/** In place of a page that can't be shown. */
function SingleButtonPage() {
	const layer = useLayer();
	return (
		<div className={styles.fallback}>
			<Button size="large" onClick={() => layer.close()}>
				{appStrings.getStarted}
			</Button>
		</div>
	);
}
