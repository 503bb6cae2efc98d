import { useEffect, useState } from "react";
import { useSelectedItem } from "../../../editor/video/tools/controls/subject.ts";
import type { PanelTool } from "../../../editor/video/tools/tool.ts";
import { useEditorSession } from "../../../editor/video/useEditorSession.ts";
import { appStrings } from "../../../l10n/appStrings.ts";
import { changeItem, findItem } from "../../../project/projectDocument.ts";
import { TextField } from "../../../ui/components/TextField.tsx";
import { useApply } from "../useApply.ts";
import styles from "./words.module.css";

/** What a text of the template says; the film shows each letter as it is typed. */
export const words: PanelTool = {
	name: "editText",
	icon: "editText",
	title: () => appStrings.text,
	keepsOnLeave: true,
	Panel: WordsPanel,
};

function WordsPanel() {
	const session = useEditorSession();
	const { clipId } = useSelectedItem();
	const [item] = useState(() => findItem(session.project.value, clipId)?.item);
	const [text, setText] = useState(item?.customText ?? "");
	const apply = useApply();
	const [slot] = useState(() =>
		apply.record.value.textSlots.find(
			({ slotOverlayId }) => apply.textOf(slotOverlayId)?.clipId === clipId,
		),
	);
	useEffect(() => {
		// There a film that stands still shows all of its words.
		if (item) void session.playback.seek(item.startSec);
	}, [session, item]);
	return (
		<div className={styles.words}>
			<TextField
				value={text}
				onChange={(customText) => {
					setText(customText);
					session.change((project) =>
						changeItem(project, clipId, (item) => ({
							...item,
							customText,
							label: customText.trim(),
						})),
					);
				}}
				// What the template itself says there.
				placeholder={slot?.defaultText || appStrings.typeText}
				maxLength={500}
				rows={2}
				grows
				// The panel is there for this field alone.
				autoFocus
			/>
		</div>
	);
}
