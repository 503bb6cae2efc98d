import { appStrings } from "../../../../l10n/appStrings.ts";
import { addFilterClip } from "../../timeline/edits/addFilter.ts";
import { trackCatalogs } from "../../trackCatalogs.ts";
import type { LookKind } from "../../trials/lookTrial.ts";
import { LookPanel } from "../controls/LookPanel.tsx";
import type { PanelTool } from "../tool.ts";

/** Gives the clip at the playhead the colours of a film, a place or a time. */
export const addFilter: PanelTool = {
	name: "addFilter",
	icon: "filters",
	worksUnselected: true,
	coversBar: true,
	Panel: FilterPanel,
};

const kind: LookKind = {
	track: "filterClips",
	series: "filter",
	folder: "cache/filters/",
	add: addFilterClip,
};

export function FilterPanel() {
	return (
		<LookPanel
			label={appStrings.filters}
			catalog={trackCatalogs.filterClips}
			kind={kind}
		/>
	);
}
