import { useEffect, useLayoutEffect, useRef, useState } from "react";
import { appStrings } from "../../../../l10n/appStrings.ts";
import { saidAtSec } from "../../../../project/captions.ts";
import { fitText } from "../../../../ui/fitText.ts";
import { formatMinutesSeconds } from "../../../../ui/formatMinutesSeconds.ts";
import { useValueOf } from "../../../../ui/useNotifier.ts";
import { pausesIn } from "../../timeline/captions/addCaption.ts";
import {
	joinCaption,
	splitCaption,
} from "../../timeline/captions/editCaptions.ts";
import { useEditorSession } from "../../useEditorSession.ts";
import styles from "./CaptionList.module.css";
import type { TextTrial } from "./textTrial.ts";

/**
 * All that captions say, line by line, to be corrected, with an empty line for each pause. A line
 * break cuts a caption in two, and deleting to the left of a line's first letter joins it with
 * the line above.
 */
export function CaptionList({ trial }: { trial: TextTrial }) {
	const { project } = useEditorSession();
	const item = useValueOf(project, () => trial.item);
	const list = useRef<HTMLUListElement>(null);
	const [openId, setOpenId] = useState(trial.captionId);
	/** Where the caret goes once a line was cut or joined. */
	const caret = useRef<{ line: number; letter: number }>(undefined);
	useEffect(() => {
		const open = list.current?.querySelector("[data-open]");
		open?.scrollIntoView({ block: "center" });
	}, []);
	const captions = item?.captionCues ?? [];
	// biome-ignore lint/correctness/useExhaustiveDependencies: the lines are there by then
	useEffect(() => {
		const { line = 0, letter = 0 } = caret.current ?? {};
		const field = list.current?.querySelectorAll("textarea")[line];
		if (!caret.current || !field) return;
		caret.current = undefined;
		field.focus();
		field.setSelectionRange(letter, letter);
	}, [captions]);
	// biome-ignore lint/correctness/useExhaustiveDependencies: the fields hold the lines
	useLayoutEffect(() => {
		for (const field of list.current?.querySelectorAll("textarea") ?? [])
			fitText(field);
	}, [captions]);
	if (!item) return null;
	const lines = [
		...captions.map(({ overlayId, text, offsetStartSec }) => ({
			...{ overlayId, text, pause: undefined },
			timeSec: saidAtSec(item, offsetStartSec),
		})),
		// Once something is written there, it is a caption with the same field.
		...pausesIn(item, project.value).map((pause) => ({
			...{ overlayId: pause.overlayId, text: "", pause },
			timeSec: pause.span[0],
		})),
	].sort((a, b) => a.timeSec - b.timeSec);
	return (
		<ul ref={list} className={styles.lines}>
			{lines.map(({ overlayId, text, pause, timeSec }, line) => {
				return (
					<li key={overlayId} data-open={overlayId === openId || undefined}>
						<span>{formatMinutesSeconds(timeSec)}</span>
						<textarea
							rows={1}
							dir="auto"
							enterKeyHint="enter"
							aria-label={appStrings.typeText}
							placeholder={pause && appStrings.typeText}
							value={text}
							onFocus={() => {
								setOpenId(overlayId);
								if (pause) void trial.lookAt(timeSec);
								else trial.chooseCaption(overlayId);
							}}
							onChange={(event) => {
								// Keyboards of phones do not tell of their keys, only of what they write.
								const { value } = event.currentTarget;
								if (pause) {
									if (value.trim()) trial.write(pause, value);
									return;
								}
								trial.setWords(value.replaceAll("\n", " "));
								const cut = value.indexOf("\n");
								if (cut < 0) return;
								caret.current = { line: line + 1, letter: 0 };
								trial.changeCaptions((item) =>
									splitCaption(item, overlayId, cut),
								);
							}}
							onKeyDown={(event) => {
								const { selectionEnd } = event.currentTarget;
								if (event.nativeEvent.isComposing) return;
								const own = captions.findIndex(
									(caption) => caption.overlayId === overlayId,
								);
								const above = captions[own - 1];
								if (event.key === "Backspace" && !selectionEnd && above) {
									event.preventDefault();
									caret.current = {
										line: lines.findIndex(
											({ overlayId }) => overlayId === above.overlayId,
										),
										letter: above.text.length,
									};
									trial.changeCaptions((item) => joinCaption(item, overlayId));
								}
							}}
						/>
					</li>
				);
			})}
		</ul>
	);
}
