import { type PointerEvent, useRef } from "react";
import { togglePlaying } from "../../editor/video/playAndUndo.ts";
import { useEditorSession } from "../../editor/video/useEditorSession.ts";
import { appStrings } from "../../l10n/appStrings.ts";
import { PreviewFrame } from "../../media/preview/PreviewFrame.tsx";
import {
	changeItem,
	type ProjectState,
} from "../../project/projectDocument.ts";
import { Icon } from "../../ui/icons/Icon.tsx";
import { useValue } from "../../ui/useNotifier.ts";
import { HeldFingers } from "../../ui/zoom/heldFingers.ts";
import { frameOf, movedCrop, type PictureMotion } from "./movedCrop.ts";
import styles from "./PlayedFilm.module.css";

/** A finger may slip so far and still tap. */
const slipPixels = 6;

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
	const clip = [...film.videoClips, ...film.videoOverlayClips].find(
		({ clipId }) => clipId === selectedId,
	);
	const fingers = useRef(new HeldFingers());
	const motion = useRef<PictureMotion>(undefined);

	const moved = (by: PictureMotion) => (project: ProjectState) =>
		clip
			? changeItem(project, clip.clipId, (item) => {
					const { aspect, motionIn } = frameOf(item, project);
					return movedCrop(item, aspect, motionIn(by));
				})
			: project;
	const place = ({ clientX, clientY }: PointerEvent) => ({
		x: clientX,
		y: clientY,
	});
	const move = (event: PointerEvent) => {
		const held = fingers.current.move(event.pointerId, place(event));
		if (!held) return;
		const { before, now } = held;
		const { x = 0, y = 0, scale = 1 } = motion.current ?? {};
		const { width, height } = event.currentTarget.getBoundingClientRect();
		motion.current = {
			x: x + (now.x - before.x) / width,
			y: y + (now.y - before.y) / height,
			scale: before.span && now.span ? (scale * now.span) / before.span : scale,
		};
		if (clip && isFar(motion.current, width))
			session.touch(moved(motion.current));
	};
	const end = (event: PointerEvent) => {
		if (!fingers.current.up(event.pointerId)) return;
		const by = motion.current;
		motion.current = undefined;
		const { width } = event.currentTarget.getBoundingClientRect();
		if (!by || !isFar(by, width)) {
			if (event.type === "pointerup") togglePlaying(session, { loops: true });
		} else if (clip) void session.editByHand(`crop ${clip.clipId}`, moved(by));
	};
	return (
		<PreviewFrame width={canvasWidth} height={canvasHeight}>
			<button
				type="button"
				className={styles.picture}
				aria-label={isPlaying ? appStrings.pause : appStrings.play}
				onPointerDown={(event) => {
					event.currentTarget.setPointerCapture(event.pointerId);
					fingers.current.down(event.pointerId, place(event));
				}}
				onPointerMove={move}
				onPointerUp={end}
				onPointerCancel={end}
				onClick={({ detail }) => {
					// By a key or a screen reader: fingers have been heard above.
					if (detail === 0) togglePlaying(session, { loops: true });
				}}
			>
				{!isPlaying && !isToolOpen && (
					<span className={styles.play}>
						<Icon name="playButton" size={28} />
					</span>
				)}
			</button>
		</PreviewFrame>
	);
}

const isFar = ({ x, y, scale }: PictureMotion, width: number) =>
	Math.hypot(x, y) * width > slipPixels || Math.abs(scale - 1) > 0.02;
