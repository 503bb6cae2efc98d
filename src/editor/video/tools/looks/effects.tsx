import { appStrings } from "../../../../l10n/appStrings.ts";
import { addEffectClip } from "../../timeline/edits/addEffect.ts";
import { trackCatalogs } from "../../trackCatalogs.ts";
import type { LookKind } from "../../trials/lookTrial.ts";
import { LookPanel } from "../controls/LookPanel.tsx";
import type { PanelTool } from "../tool.ts";

/** Lets the picture shake, shine or fall apart for a while. */
export const addEffect: PanelTool = {
	name: "addEffect",
	icon: "addEffect",
	worksUnselected: true,
	Panel: EffectPanel,
};

/** Another effect in place of the selected one, or the same one weaker. */
export const adjustEffect: PanelTool = {
	...addEffect,
	name: "adjustEffect",
	icon: "groupAdjust",
};

const kind: LookKind = {
	track: "effectClips",
	series: "effect",
	folder: "cache/effects/",
	add: addEffectClip,
	moves: true,
};

function EffectPanel() {
	return (
		<LookPanel
			label={appStrings.effects}
			catalog={trackCatalogs.effectClips}
			kind={kind}
		/>
	);
}
