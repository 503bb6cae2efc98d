import { useMemo } from "react";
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
import { useValue } from "../../ui/useNotifier.ts";
import { handleRemoteUiAction } from "./handleRemoteUiAction.ts";
import { type Choice, leadOn } from "./leadOn.ts";
import styles from "./Walkthrough.module.css";

interface TourOptions {
	/** Asked once the tour is there. */
	isWanted?: () => boolean;
	/** Called straight from the tap that ends the tour. */
	onEnd?: (choice: Choice) => void;
}

/** A campaign has a tour of its own, other placements show the usual one; it can also be named itself. */
export const tourOf = (placement: string): string =>
	/^plc_fnl_(.+)$/.exec(placement)?.[1] ??
	(placement.startsWith("plc_") ? defaultWalkthrough : placement);

/** Shows a placement's tour over whatever is open; answers with its layer. */
export async function showWalkthrough(
	placement: string,
	{ isWanted = () => true, onEnd = leadOn }: TourOptions = {},
): Promise<Layer | undefined> {
	logInfo(`Showing local walkthrough for placement: ${placement}`);
	const content = await buildWalkthrough(tourOf(placement), onEnd);
	if (!isWanted()) return undefined;
	return layers.show({ kind: "screen", name: "/walkthrough", content });
}

/** The tour as a screen: the newest that is here. Without any, a way on. */
async function buildWalkthrough(name: string, onEnd: (choice: Choice) => void) {
	logAnalyticsEvent("wt_tour_start");
	try {
		return <Walkthrough flow={await loadRemoteFlow(name)} onEnd={onEnd} />;
	} catch (error) {
		logWarning(`rfw flow "${name}" failed to load; using fallback`, error);
		return <SingleButtonPage />;
	}
}

function Walkthrough({
	flow,
	onEnd,
}: {
	flow: RemoteFlow;
	onEnd: (choice: Choice) => void;
}) {
	const layer = useLayer();
	const language = languageTag(useValue(appLocale));
	const texts = useMemo(
		() => remoteUiTexts(flow.copy, language),
		[flow, language],
	);
	const end: OnFlowDone = (event, choice) => {
		logAnalyticsEvent("wt_tour_done");
		layer.close();
		onEnd(event === "skip" ? undefined : choice);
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
