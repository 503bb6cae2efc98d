import { type ReactNode, useEffect, useEffectEvent } from "react";
import { appStrings } from "../../../l10n/appStrings.ts";
import { Button } from "../../../ui/components/Button.tsx";
import { Tabs } from "../../../ui/components/Tabs.tsx";
import { useValue } from "../../../ui/useNotifier.ts";
import { MaskTools } from "../../mask/MaskTools.tsx";
import { WordsRow } from "../../tools/ToolWords.tsx";
import { useBeforeKeep } from "../../tools/useBeforeKeep.ts";
import { usePhotoSession } from "../usePhotoSession.ts";
import styles from "./SubjectTabs.module.css";
import type { Subject } from "./subject.ts";

interface SubjectTabsProps {
	subject: Subject;
	/** What the tool does, while the subject is looked for. */
	title: string;
	/** The name of the tool's own choices. */
	label: string;
	children: ReactNode;
}

/** Finds the subject when the tool opens; its own choices and the selection share the panel. */
export function SubjectTabs({
	subject,
	title,
	label,
	children,
}: SubjectTabsProps) {
	const { toolbox } = usePhotoSession();
	const isSelecting = useValue(subject.isSelecting);
	const isMissing = useValue(subject.isMissing);
	const isEmpty = useValue(subject.mask.isEmpty);
	useBeforeKeep(toolbox, () => subject.whenTaken());
	// It is the same one in every language.
	const find = useEffectEvent(() => subject.find(title));
	useEffect(() => {
		void find();
		return () => subject.end();
	}, [subject]);
	return (
		<div className={styles.panel}>
			<Tabs
				segmented
				label={title}
				tabs={[
					{ id: "work", label },
					{ id: "selection", label: appStrings.selectArea },
				]}
				selected={isSelecting ? "selection" : "work"}
				onSelect={(tab) => {
					subject.isSelecting.value = tab === "selection";
				}}
			/>
			<div className={styles.room}>
				{isSelecting ? (
					<MaskTools mask={subject.mask} toolbox={toolbox} first="touch" />
				) : isMissing && isEmpty ? (
					<>
						<WordsRow toolbox={toolbox} />
						<Button wide kind="tonal" onClick={() => subject.find(title)}>
							{appStrings.retry}
						</Button>
					</>
				) : (
					children
				)}
			</div>
		</div>
	);
}
