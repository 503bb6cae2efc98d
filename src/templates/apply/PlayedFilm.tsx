import { togglePlaying } from "../../editor/video/playAndUndo.ts";
import { useEditorSession } from "../../editor/video/useEditorSession.ts";
import { appStrings } from "../../l10n/appStrings.ts";
import { PreviewFrame } from "../../media/preview/PreviewFrame.tsx";
import { Icon } from "../../ui/icons/Icon.tsx";
import { useValue, useValueOf } from "../../ui/useNotifier.ts";
import styles from "./PlayedFilm.module.css";

/** The film as it plays, again and again; a tap anywhere on it pauses. */
export function PlayedFilm() {
	const session = useEditorSession();
	const { playback, toolbox } = session;
	const isPlaying = useValue(playback.isPlaying);
	const width = useValueOf(session.project, (film) => film.canvasWidth);
	const height = useValueOf(session.project, (film) => film.canvasHeight);
	return (
		<PreviewFrame width={width} height={height}>
			<button
				type="button"
				className={styles.tap}
				aria-label={isPlaying ? appStrings.pause : appStrings.play}
				onClick={() => togglePlaying(session, { loops: true })}
			>
				{!isPlaying && (
					<span className={styles.play}>
						<Icon name="playButton" size={28} />
					</span>
				)}
			</button>
			<div
				ref={(element) => {
					toolbox.picture.value = element;
				}}
			/>
		</PreviewFrame>
	);
}
