import { useState } from "react";
import { getRemoteConfigString } from "../../../../backend/remoteConfig/remoteConfig.ts";
import {
	catalogId,
	itemFiles,
} from "../../../../content/catalog/catalogItem.ts";
import { storedJobs } from "../../../../jobs/storedJobs.ts";
import { appStrings } from "../../../../l10n/appStrings.ts";
import { useWhenKept } from "../../../tools/useWhenKept.ts";
import { startCaptions } from "../../clipJobs/startCaptions.ts";
import type { EditorSession } from "../../session/editorSession.ts";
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
	const known = project.value.textClips.find(
		({ captionCues }) => captionCues?.length,
	);
	if (known?.lottieAssetPath)
		return { style: known.lottieAssetPath, font: known.fontFamily };
	for (const { owner } of storedJobs.value)
		if (owner?.kind === "captions" && owner.projectFolder === projectFolder)
			return owner;
	return { style: firstStyle };
}

function CaptionsPanel() {
	const session = useEditorSession();
	const [clipId] = useState(session.selectedId.value);
	const [{ style, font }, setLooks] = useState(() => looksIn(session));
	useWhenKept(session.toolbox, async () => {
		if (clipId !== undefined)
			await startCaptions(session, clipId, { style, font });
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
