import { useEffect, useRef, useState } from "react";
import { CatalogPanel } from "../../../../content/catalog/CatalogPanel.tsx";
import {
	catalogId,
	itemFiles,
	itemId,
} from "../../../../content/catalog/catalogItem.ts";
import type { MediaItem } from "../../../../content/catalog/contentData.ts";
import { useCatalog } from "../../../../content/catalog/useCatalog.ts";
import { appStrings } from "../../../../l10n/appStrings.ts";
import { localizedValueForLocale } from "../../../../l10n/localizedValue.ts";
import { Tabs } from "../../../../ui/components/Tabs.tsx";
import { TextField } from "../../../../ui/components/TextField.tsx";
import { useValueOf } from "../../../../ui/useNotifier.ts";
import { useEditorSession } from "../../useEditorSession.ts";
import { useSelectWhenKept } from "../controls/useSelectWhenKept.ts";
import { CaptionLines } from "./CaptionLines.tsx";
import { FontSample } from "./FontSample.tsx";
import styles from "./TextPanel.module.css";
import { captionStyles, textFonts, textStyles } from "./textCatalogs.ts";
import { keepDraft } from "./textDraft.ts";
import { TextTrial } from "./textTrial.ts";

const linesTab = "lines";
const stylesTab = "styles";

/** The words, how they move, and their font; all of it shows on the film at once. */
export function TextPanel() {
	const session = useEditorSession();
	const [trial] = useState(() => new TextTrial(session));
	useEffect(() => {
		void trial.begin();
		return () => trial.end();
	}, [trial]);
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
	const [isOfCaptions] = useState(() => trial.cueId !== undefined);
	const [tab, setTab] = useState(isOfCaptions ? linesTab : stylesTab);
	const { catalog } = useCatalog(textFonts, undefined);
	const fontSections =
		typeof catalog === "object"
			? catalog.sections.filter(({ items }) => items.some(isFont))
			: [];
	return (
		<div className={styles.panel}>
			{!isOfCaptions && (
				<TextField
					autoFocus
					rows={1}
					enterKeyHint="enter"
					placeholder={appStrings.typeText}
					value={words}
					onChange={(words) => {
						setWords(words);
						trial.setWords(words);
					}}
				/>
			)}
			<div className={styles.choices}>
				<div className={styles.tabs}>
					{" "}
					<Tabs
						label={appStrings.text}
						tabs={[
							...(isOfCaptions
								? [{ id: linesTab, label: appStrings.text }]
								: []),
							{
								id: stylesTab,
								label: isOfCaptions ? appStrings.styles : appStrings.animations,
							},
							...fontSections.map(({ name, metadata }) => ({
								id: name,
								label:
									(metadata.title && localizedValueForLocale(metadata.title)) ||
									name,
							})),
						]}
						selected={tab}
						onSelect={setTab}
					/>
				</div>{" "}
				{tab === linesTab ? (
					<CaptionLines trial={trial} />
				) : tab === stylesTab ? (
					<CatalogPanel
						key={stylesTab}
						layout="grid"
						label={isOfCaptions ? appStrings.styles : appStrings.animations}
						path={isOfCaptions ? captionStyles : textStyles}
						chosen={chosenStyle}
						onChoose={(item, signal) =>
							// A text always has a style: another tap shows it once more.
							item
								? trial.setStyle(itemFiles(item)[0] ?? "", signal)
								: trial.play()
						}
					/>
				) : (
					<CatalogPanel
						key={tab}
						layout="grid"
						label={appStrings.fonts}
						path={textFonts}
						sections={[tab]}
						chosen={chosenFont}
						onChoose={(item) => trial.setFont(item && itemId(item))}
						Preview={FontSample}
					/>
				)}
			</div>
		</div>
	);
}

const isFont = ({ metadata }: MediaItem) =>
	metadata.attachments?.[0]?.startsWith("font:") ?? false;
