import { appStrings } from "../../../../l10n/appStrings.ts";
import {
	FilteredPicture,
	OwnPictureTiles,
} from "../../../looks/OwnPictureTiles.tsx";
import { smallPictureInSight } from "../../clipJobs/byPhone/pictureInSight.ts";
import { addFilterClip } from "../../timeline/edits/addFilter.ts";
import { trackCatalogs } from "../../trackCatalogs.ts";
import type { LookKind } from "../../trials/lookTrial.ts";
import { useEditorSession } from "../../useEditorSession.ts";
import { LookPanel } from "../controls/LookPanel.tsx";
import type { PanelTool } from "../tool.ts";

/** Gives the clip at the playhead the colours of a film, a place or a time. */
export const addFilter: PanelTool = {
	name: "addFilter",
	icon: "filters",
	worksUnselected: true,
	Panel: FilterPanel,
};

const kind: LookKind = {
	track: "filterClips",
	series: "filter",
	folder: "cache/filters/",
	add: addFilterClip,
};

export function FilterPanel() {
	const session = useEditorSession();
	return (
		<OwnPictureTiles read={() => smallPictureInSight(session)}>
			<LookPanel
				label={appStrings.filters}
				catalog={trackCatalogs.filterClips}
				kind={kind}
				Preview={FilteredPicture}
			/>
		</OwnPictureTiles>
	);
}
