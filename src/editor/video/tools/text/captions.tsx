import { useState } from "react";
import { getRemoteConfigString } from "../../../../backend/remoteConfig/remoteConfig.ts";
import {
	catalogId,
	itemFiles,
} from "../../../../content/catalog/catalogItem.ts";
import { storedJobs } from "../../../../jobs/storedJobs.ts";
import { appStrings } from "../../../../l10n/appStrings.ts";
import { areCaptions } from "../../../../project/captions.ts";
import { usePriceOfKeeping } from "../../../tools/usePriceOfKeeping.ts";
import { useWhenKept } from "../../../tools/useWhenKept.ts";
import { clipPrice } from "../../clipJobs/byServer/sentPart.ts";
import { startCaptions } from "../../clipJobs/byServer/startCaptions.ts";
import type { EditorSession } from "../../session/editorSession.ts";
import { useEditorSession } from "../../useEditorSession.ts";
import type { PanelTool } from "../tool.ts";
import styles from "./captions.module.css";
import { TextLooks } from "./TextLooks.tsx";
import { captionStyles } from "./textCatalogs.ts";

const route = "/video/captions";

/** Writes what is said in a clip under it, word by word with the voice. */
export const captions: PanelTool = {
	name: "captions",
	icon: "captions",
	remoteFlag: "is_captions",
	route,
	worksOn: ["video", "videoOverlay"],
	Panel: CaptionsPanel,
};

const firstStyle =
	"packages/gui_editor_video/assets/lottie_texts/captions/highlight.json";

interface Looks {
	style: string;
	/** The style's own unless chosen. */
	font?: string;
}

/** The captions of a film look alike, unless somebody wants them not to. */
function looksIn({ project, projectFolder }: EditorSession): Looks {
	const known = project.value.textClips.find(areCaptions);
	if (known?.lottieAssetPath)
		return { style: known.lottieAssetPath, font: known.fontFamily };
	for (const { owner } of storedJobs.value)
		if (owner?.kind === "captions" && owner.projectFolder === projectFolder)
			return owner;
	return { style: firstStyle };
}

function CaptionsPanel() {
	const session = useEditorSession();
	const [clip] = useState(session.selectedItem);
	const seenPrice = clip ? clipPrice(clip, route) : 0;
	usePriceOfKeeping(session.toolbox, seenPrice);
	const [{ style, font }, setLooks] = useState(() => looksIn(session));
	useWhenKept(session.toolbox, async () => {
		if (clip)
			await startCaptions(session, clip.clipId, { style, font, seenPrice });
	});
	return (
		<div className={styles.panel}>
			<TextLooks
				label={appStrings.styles}
				path={captionStyles}
				chosen={catalogId(style)}
				onChoose={(item) => {
					const [file] = item ? itemFiles(item) : [];
					if (file) setLooks({ style: file, font });
				}}
				font={font}
				onChooseFont={(font) => setLooks({ style, font })}
			/>
			{getRemoteConfigString("captions_language") === "en" && (
				<p className={styles.note}>{appStrings.captionsInEnglishOnly}</p>
			)}
		</div>
	);
}
