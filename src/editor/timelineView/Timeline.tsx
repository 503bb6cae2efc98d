import { useEffect, useRef } from "react";
import { useValue } from "../../ui/useNotifier.ts";
import { useEditorSession } from "../useEditorSession.ts";
import styles from "./Timeline.module.css";

/** The clips in a row; a finger on them moves the playhead. */
export function Timeline() {
	const session = useEditorSession();
	const { videoClips } = useValue(session.project);
	const selectedId = useValue(session.selectedId);
	const playhead = useRef<HTMLDivElement>(null);
	useEffect(() => {
		const place = () => {
			const done = session.playback.playhead.value / session.durationSec;
			if (playhead.current)
				playhead.current.style.insetInlineStart = `${done * 100}%`;
		};
		place();
		return session.playback.playhead.listen(place);
	}, [session]);
	return (
		<div
			className={styles.timeline}
			onPointerMove={({ buttons, clientX, currentTarget }) => {
				if (!buttons) return;
				const { left, width } = currentTarget.getBoundingClientRect();
				void session.playback.seek(
					((clientX - left) / width) * session.durationSec,
				);
			}}
		>
			{videoClips.map((clip) => (
				<button
					type="button"
					key={clip.clipId}
					className={styles.clip}
					aria-pressed={clip.clipId === selectedId}
					style={{ flexGrow: clip.durationSec }}
					onClick={() => session.selectTimelineItem(clip.clipId)}
				>
					{clip.label}
				</button>
			))}
			<div ref={playhead} className={styles.playhead} />
		</div>
	);
}
