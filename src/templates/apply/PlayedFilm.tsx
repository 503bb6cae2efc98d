/*
 * Shows the film and turns finger motions on it into a new crop of the selected clip. The same
 * change function serves both stages: touch while the fingers move, editByHand once they let go. A
 * tap toggles playback whether or not a clip is selected.
 */
import { togglePlaying } from "../../editor/video/playAndUndo.ts";
import { useEditorSession } from "../../editor/video/useEditorSession.ts";
import { PreviewFrame } from "../../media/preview/PreviewFrame.tsx";
import {
	changeItem,
	type ProjectState,
} from "../../project/projectDocument.ts";
import { Icon } from "../../ui/icons/Icon.tsx";
import { useValue } from "../../ui/useNotifier.ts";
import { frameOf, movedCrop, type PictureMotion } from "./movedCrop.ts";
import styles from "./PlayedFilm.module.css";
import { usePictureMotion } from "./usePictureMotion.ts";

/**
 * The film as it plays, again and again; a tap on it pauses. Fingers move and enlarge the
 * picture of the chosen clip in its place.
 */
export function PlayedFilm() {
	const session = useEditorSession();
	const { playback, toolbox } = session;
	const isPlaying = useValue(playback.isPlaying);
	const isToolOpen = useValue(toolbox.open) !== undefined;
	const selectedId = useValue(session.selectedId);
	const film = useValue(session.project);
	const { canvasWidth = 1080, canvasHeight = 1920 } = film;
	// Only clips of the film and those over it are searched. With a text or sound selected this is
	// undefined, and motions then change nothing.
	const clip = [...film.videoClips, ...film.videoOverlayClips].find(
		({ clipId }) => clipId === selectedId,
	);
	// Returns a function of the project, so the crop is worked out from the project it is given
	// and not from the one last drawn. frameOf supplies the shape of the clip's frame and converts
	// the motion into it.
	const moved = (by: PictureMotion) => (project: ProjectState) =>
		clip
			? changeItem(project, clip.clipId, (item) => {
					const { aspect, motionIn } = frameOf(item, project);
					return movedCrop(item, aspect, motionIn(by));
				})
			: project;
	const motion = usePictureMotion({
		onMove: (by) => clip && session.touch(moved(by)),
		onEnd: (by) =>
			clip && void session.editByHand(`crop ${clip.clipId}`, moved(by)),
		onTap: () => togglePlaying(session, { loops: true }),
	});
	return (
		<PreviewFrame width={canvasWidth} height={canvasHeight}>
			{/* For fingers: keys and screen readers have the button below. */}
			<div className={styles.picture} aria-hidden {...motion}>
				{!isPlaying && !isToolOpen && (
					<span className={styles.play}>
						<Icon name="playButton" size={28} />
					</span>
				)}
			</div>
		</PreviewFrame>
	);
}
