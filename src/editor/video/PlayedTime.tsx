/*
 * Shows the played time and the whole length as text written straight into the DOM, without React
 * state. Listeners on the playhead and the project rewrite the two spans for as long as the
 * component is mounted with the same session.
 */
import { useLayoutEffect, useRef } from "react";
import { formatMinutesSeconds } from "../../ui/formatMinutesSeconds.ts";
import styles from "./ControlBar.module.css";
import { useEditorSession } from "./useEditorSession.ts";

/** Where the playhead stands, and how long the film is. */
export function PlayedTime() {
	const session = useEditorSession();
	const played = useRef<HTMLSpanElement>(null);
	const whole = useRef<HTMLSpanElement>(null);
	const time = useRef<HTMLDivElement>(null);
	useLayoutEffect(() => {
		/** Into the text that is there: another one would have to be laid out from the start. */
		const write = (element: HTMLElement | null, seconds: number) => {
			const text = formatMinutesSeconds(seconds);
			// Each span is rendered with a single space so that this text node exists; an empty
			// span would have no first child, and nothing would be written.
			const written = element?.firstChild as Text | null;
			if (written && written.data !== text) written.data = text;
			return text.length;
		};
		const { project, playback } = session;
		let letters = 0;
		const showPlayed = () => write(played.current, playback.playhead.value);
		const showWhole = () => {
			const now = write(whole.current, session.durationSec);
			// The style is touched only when the number of characters changes.
			if (now === letters) return;
			letters = now;
			time.current?.style.setProperty("--letters", String(letters));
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
		<div ref={time} className={styles.time}>
			<span ref={played} className={styles.played}>
				{" "}
			</span>
			{" / "}
			<span ref={whole} className={styles.whole}>
				{" "}
			</span>
		</div>
	);
}
