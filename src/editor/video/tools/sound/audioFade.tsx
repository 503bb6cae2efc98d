import { appStrings } from "../../../../l10n/appStrings.ts";
import { ValueSlider } from "../controls/ValueSlider.tsx";
import type { PanelTool } from "../tool.ts";
import styles from "./audioFade.module.css";

/** Lets a sound grow out of silence, and end in it. */
export const audioFade: PanelTool = {
	name: "audioFade",
	editName: "audio fade",
	icon: "fade",
	worksOn: ["videoOverlay", "audio"],
	Panel: () => (
		<div className={styles.sliders}>
			<ValueSlider
				label={appStrings.fadeIn}
				property="audioFadeInSec"
				isSound
			/>
			<ValueSlider
				label={appStrings.fadeOut}
				property="audioFadeOutSec"
				isSound
			/>
		</div>
	),
};
