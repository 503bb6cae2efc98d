/*
 * Offers colour filters with previews made from the photo itself. `OwnPictureTiles` is given a way
 * to read the session's picture, and `LookPanel` lists the catalog inside it; a chosen asset and
 * its intensity become a `lut` pass.
 */
import { appStrings } from "../../../l10n/appStrings.ts";
import { filterAsset } from "../../looks/effectAssets.ts";
import { effectContents } from "../../looks/effectContents.ts";
import {
	FilteredPicture,
	OwnPictureTiles,
} from "../../looks/OwnPictureTiles.tsx";
import type { PhotoTool } from "../session/photoSession.ts";
import { usePhotoSession } from "../usePhotoSession.ts";
import { LookPanel } from "./LookPanel.tsx";

/** Gives the photo the colours of a film, a place or a time. */
export const filters: PhotoTool = {
	name: "filters",
	icon: "filters",
	remoteFlag: "is_basic_edits",
	Panel: FilterPanel,
};

function FilterPanel() {
	const session = usePhotoSession();
	return (
		<OwnPictureTiles read={() => session.picture()}>
			<LookPanel
				Preview={FilteredPicture}
				label={appStrings.filters}
				catalog="packages/gui_editor/assets/filters/config.json"
				assetOf={filterAsset}
				passOf={(asset, intensity) => {
					// Without a table for the asset there is no pass, and the missing value itself
					// is returned.
					const table = effectContents.lut(asset);
					return table && { kind: "lut", ...table, intensity };
				}}
			/>
		</OwnPictureTiles>
	);
}
