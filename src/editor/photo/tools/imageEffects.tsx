import { appStrings } from "../../../l10n/appStrings.ts";
import { datedName, datedShader } from "../../looks/datedLook.ts";
import { effectContents } from "../../looks/effectContents.ts";
import type { PhotoTool } from "../session/photoSession.ts";
import { LookPanel } from "./LookPanel.tsx";

/** Effects that move in films stand still here, at a moment that suits them. */
const momentSec = 1.5;

/** Light, grain, glitches and the like over the photo. */
export const imageEffects: PhotoTool = {
	name: "imageEffects",
	icon: "videoEffect",
	remoteFlag: "is_basic_edits",
	Panel: () => (
		<LookPanel
			label={appStrings.effects}
			catalog="packages/gui_editor/assets/effects/config.json"
			assetOf={(path) => path}
			passOf={(asset, intensity) => {
				const shader = effectContents.text(asset);
				if (!shader) return undefined;
				const source = datedShader(shader, datedName(asset, shader));
				const time = { time: momentSec, seconds: momentSec, length: 3 };
				return { kind: "kernel", source, ...time, intensity };
			}}
		/>
	),
};
