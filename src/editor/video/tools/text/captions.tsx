import { useEffect } from "react";
import { getRemoteConfigString } from "../../../../backend/remoteConfig/remoteConfig.ts";
import {
	catalogId,
	itemFiles,
} from "../../../../content/catalog/catalogItem.ts";
import { appStrings } from "../../../../l10n/appStrings.ts";
import { ValueNotifier } from "../../../../platform/notifier.ts";
import { handleProcessUiError } from "../../../../ui/process/processUi.ts";
import { useValue } from "../../../../ui/useNotifier.ts";
import { startCaptions } from "../../clipJobs/startCaptions.ts";
import { useEditorSession } from "../../useEditorSession.ts";
import type { PanelTool } from "../tool.ts";
import styles from "./captions.module.css";
import { TextLooks } from "./TextLooks.tsx";
import { captionStyles } from "./textCatalogs.ts";

/** Writes what is said in a clip under it, word by word with the voice. */
export const captions: PanelTool = {
	name: "captions",
	icon: "captions",
	remoteFlag: "is_captions",
	route: "/video/captions",
	worksOn: ["video"],
	Panel: CaptionsPanel,
	onKeep: (session, clipId) => {
		const looks = { style: style.value, font: font.value };
		startCaptions(session, clipId, looks).catch(handleProcessUiError);
	},
};

const firstStyle =
	"packages/gui_editor_video/assets/lottie_texts/captions/highlight.json";

/** As the open panel has it. */
const style = new ValueNotifier(firstStyle);
/** The style's own unless chosen. */
const font = new ValueNotifier<string | undefined>(undefined);

function CaptionsPanel() {
	const { project } = useEditorSession();
	const chosen = useValue(style);
	useEffect(() => {
		// The captions of a film look alike, unless somebody wants them not to.
		const known = project.value.textClips.find(
			({ captionCues }) => captionCues?.length,
		);
		if (!known?.lottieAssetPath) return;
		style.value = known.lottieAssetPath;
		font.value = known.fontFamily;
	}, [project]);
	return (
		<div className={styles.panel}>
			<TextLooks
				label={appStrings.styles}
				path={captionStyles}
				chosen={catalogId(chosen)}
				onChoose={(item) => {
					const [file] = item ? itemFiles(item) : [];
					if (file) style.value = file;
				}}
				font={useValue(font)}
				onChooseFont={(chosen) => {
					font.value = chosen;
				}}
			/>
			{getRemoteConfigString("captions_language") === "en" && (
				<p className={styles.note}>{appStrings.captionsInEnglishOnly}</p>
			)}
		</div>
	);
}
