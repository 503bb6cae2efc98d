/*
 * Lists the project's missing files and hands a newly picked one to bringMissingMedia. The list is
 * worked out again on every render, so a change of the project or its folder is enough to shorten
 * it. The parent is told once all is there, or when the user puts off the rest after bringing
 * some.
 */
import { useEffect, useState } from "react";
import { appStrings } from "../../../l10n/appStrings.ts";
import { pickMedia } from "../../../media/gallery/pickMedia.ts";
import { watchLocalFolder } from "../../../platform/files/localFolders.ts";
import { Button } from "../../../ui/components/Button.tsx";
import { formatFileSize } from "../../../ui/formatFileSize.ts";
import { Icon } from "../../../ui/icons/Icon.tsx";
import { processUi } from "../../../ui/process/processUi.ts";
import { useValue } from "../../../ui/useNotifier.ts";
import type { EditorSession } from "../session/editorSession.ts";
import { useEditorSession } from "../useEditorSession.ts";
import styles from "./MissingMediaNotice.module.css";
import {
	bringMissingMedia,
	type MissingMedia,
	missingMedia,
} from "./missingMedia.ts";

interface MissingMediaNoticeProps {
	/** Hears when something that was missing can be shown. */
	onBrought: () => void;
}

/** Says which files never arrived, and lets the user choose each of them again. */
export function MissingMediaNotice({ onBrought }: MissingMediaNoticeProps) {
	const session = useEditorSession();
	const missing = useMissingMedia(session);
	const [isFolded, fold] = useState(false);
	const [hasBrought, setBrought] = useState(false);
	const isWhole = missing.length === 0;
	// Stays quiet when files arrive without being chosen here. As onBrought is a dependency, a
	// parent that passes a new function on each render would be called again each time.
	useEffect(() => {
		if (isWhole && hasBrought) onBrought();
	}, [isWhole, hasBrought, onBrought]);
	// Must stay below the hooks, which React needs in the same order on every render.
	if (isWhole) return null;

	const title = appStrings.mediaMissing({ count: missing.length });
	if (isFolded)
		return (
			<div className={styles.folded}>
				<Button
					kind="tonal"
					tone="neutral"
					size="small"
					icon="warning"
					onClick={() => fold(false)}
				>
					{title}
				</Button>
			</div>
		);
	const choose = async (media: MissingMedia) => {
		const [picked] = await pickMedia();
		// Nothing was picked, so the notice stays as it is.
		if (!picked) return;
		await processUi(() => bringMissingMedia(session, media, picked));
		setBrought(true);
	};
	// With one of two files brought, the list never gets empty, so the parent has to hear of that
	// one here.
	const later = () => {
		fold(true);
		if (hasBrought) onBrought();
	};
	return (
		<section className={styles.notice} aria-label={title}>
			<h2>{title}</h2>
			<p>{appStrings.mediaMissingHint}</p>
			<ul>
				{missing.map((media) => (
					<li key={media.paths[0]}>
						<Icon name="film" size={22} />
						<span className={styles.file}>
							<span className={styles.name}>{media.name}</span>
							<span className={styles.size}>{formatFileSize(media.size)}</span>
						</span>
						<Button size="small" onClick={() => choose(media)}>
							{appStrings.chooseAgain}
						</Button>
					</li>
				))}
			</ul>
			<Button kind="plain" tone="neutral" size="small" onClick={later}>
				{appStrings.notNow}
			</Button>
		</section>
	);
}

function useMissingMedia(session: EditorSession): MissingMedia[] {
	const project = useValue(session.project);
	const { projectFolder } = session;
	// The count itself is never read; raising it only makes React render again, which looks for
	// the files anew.
	const [, noticeFiles] = useState(0);
	// What watchLocalFolder returns is the effect's cleanup, so the old watch ends when the folder
	// changes or the notice goes.
	useEffect(
		() =>
			watchLocalFolder(projectFolder, () => noticeFiles((seen) => seen + 1)),
		[projectFolder],
	);
	return missingMedia(projectFolder, project);
}
