import { useLayoutEffect, useRef } from "react";
import { formatMinutesSeconds } from "../../ui/formatMinutesSeconds.ts";
import styles from "./ControlBar.module.css";
import { useEditorSession } from "./useEditorSession.ts";

/** Where the playhead stands, and how long the film is. */
export function PlayedTime() {
	const session = useEditorSession();
	const played = useRef<HTMLSpanElement>(null);
	const whole = useRef<HTMLSpanElement>(null);
	useLayoutEffect(() => {
		const write = (element: HTMLElement | null, seconds: number) => {
			const text = formatMinutesSeconds(seconds);
			if (!element || element.textContent === text) return false;
			element.textContent = text;
			return true;
		};
		const { project, playback } = session;
		const showPlayed = () => write(played.current, playback.playhead.value);
		const showWhole = () => {
			if (!write(whole.current, session.durationSec)) return;
			const letters = whole.current?.textContent.length ?? 0;
			played.current?.style.setProperty("--letters", String(letters));
		};
		showPlayed();
		showWhole();
		const endings = [
			playback.playhead.listen(showPlayed),
			project.listen(showWhole),
		];
		return () => {
			for (const end of endings) end();
		};
	}, [session]);
	return (
		<div className={styles.time}>
			<span ref={played} className={styles.played} /> / <span ref={whole} />
		</div>
	);
}
