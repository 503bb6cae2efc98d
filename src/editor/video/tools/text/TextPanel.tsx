import { useEffect, useRef, useState } from "react";
import {
	catalogId,
	itemFiles,
} from "../../../../content/catalog/catalogItem.ts";
import { appStrings } from "../../../../l10n/appStrings.ts";
import { TextField } from "../../../../ui/components/TextField.tsx";
import { useValueOf } from "../../../../ui/useNotifier.ts";
import { useBeforeKeep } from "../../../tools/useBeforeKeep.ts";
import { useKeepsOnLeave } from "../../../tools/useKeepsOnLeave.ts";
import { useEditorSession } from "../../useEditorSession.ts";
import { useSelectWhenKept } from "../controls/useSelectWhenKept.ts";
import { CaptionList } from "./CaptionList.tsx";
import { TextLooks } from "./TextLooks.tsx";
import styles from "./TextPanel.module.css";
import { captionStyles, textStyles } from "./textCatalogs.ts";
import { keepDraft } from "./textDraft.ts";
import { TextTrial } from "./textTrial.ts";

/** The words, how they move, and their font; all of it shows on the film at once. */
export function TextPanel() {
	const session = useEditorSession();
	const [trial] = useState(() => new TextTrial(session));
	useEffect(() => {
		void trial.begin();
		return () => trial.end();
	}, [trial]);
	useKeepsOnLeave(session.toolbox, () => trial.hasWords);
	useBeforeKeep(session.toolbox, async () => trial.hasWords || trial.delete());
	useEffect(() => keepDraft(session, () => trial.item), [session, trial]);
	// The picture lets a finger delete the text: then there is nothing left to write.
	const isThere = useValueOf(session.project, () => trial.item !== undefined);
	useSelectWhenKept(trial.item?.clipId ?? "");
	const wasThere = useRef(false);
	useEffect(() => {
		if (wasThere.current && !isThere) trial.endWithoutText();
		wasThere.current = isThere;
	}, [isThere, trial]);
	const [words, setWords] = useState(trial.words);
	const chosenStyle = useValueOf(session.project, () =>
		catalogId(trial.item?.lottieAssetPath ?? ""),
	);
	const chosenFont = useValueOf(
		session.project,
		() => trial.item?.fontFamily ?? "",
	);
	const [isOfCaptions] = useState(() => trial.captionId !== undefined);
	return (
		<div className={styles.panel}>
			{!isOfCaptions && (
				<TextField
					autoFocus
					rows={1}
					grows
					enterKeyHint="enter"
					placeholder={appStrings.typeText}
					value={words}
					onChange={(words) => {
						setWords(words);
						trial.setWords(words);
					}}
				/>
			)}
			<TextLooks
				label={isOfCaptions ? appStrings.styles : appStrings.animations}
				path={isOfCaptions ? captionStyles : textStyles}
				chosen={chosenStyle}
				onChoose={(item, signal) =>
					// A text always has a style: another tap shows it once more.
					item ? trial.setStyle(itemFiles(item)[0] ?? "", signal) : trial.play()
				}
				font={chosenFont}
				onChooseFont={(font) => trial.setFont(font)}
				words={isOfCaptions && <CaptionList trial={trial} />}
			/>
		</div>
	);
}
