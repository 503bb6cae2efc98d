import type { JobEnd } from "../../jobs/jobEnds.ts";
import { resultToolKindOf } from "../../jobs/resultToolKind.ts";
import { appStrings } from "../../l10n/appStrings.ts";
import { dismissOverlayPanel } from "../../ui/overlay/overlayPanel.ts";
import { NewsBanner } from "../notices/NewsBanner.tsx";
import { isInSight, lookAtResult, showProjectOf } from "./lookAtResult.ts";

/** Tells that the server has done what the user asked for, and leads to it. */
export function JobBanner({ featureName, path, isAlone }: JobEnd) {
	const kind = resultToolKindOf(featureName);
	return (
		<NewsBanner
			news={isAlone ? appStrings.resultKeptApart : appStrings.requestDone}
			picture={path}
			label={appStrings.checkOutResult}
			onOpen={() => void lookAtResult(path, kind)}
		>
			{kind && !isInSight(path) && (
				<button
					type="button"
					onClick={() => {
						dismissOverlayPanel();
						void showProjectOf(path, kind);
					}}
				>
					{appStrings.showProject}
				</button>
			)}
		</NewsBanner>
	);
}
