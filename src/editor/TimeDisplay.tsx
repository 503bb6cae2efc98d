import { useLayoutEffect, useRef } from "react";
import { formatMinutesSeconds } from "../ui/formatMinutesSeconds.ts";
import styles from "./TimeDisplay.module.css";
import { useEditorSession } from "./useEditorSession.ts";

/** The playhead's time and the project's length. */
export function TimeDisplay() {
	const session = useEditorSession();
	const now = useRef<HTMLSpanElement>(null);
	const length = useRef<HTMLSpanElement>(null);
	useLayoutEffect(() => {
		const { playhead } = session.playback;
		const show = () => {
			write(now.current, playhead.value);
			write(length.current, session.durationSec);
		};
		show();
		const endings = [playhead.listen(show), session.project.listen(show)];
		return () => {
			for (const end of endings) end();
		};
	}, [session]);
	return (
		<div className={styles.time}>
			<span ref={now} className={styles.now} />
			<span ref={length} />
		</div>
	);
}

function write(place: HTMLElement | null, seconds: number): void {
	const text = formatMinutesSeconds(seconds);
	if (place && place.textContent !== text) place.textContent = text;
}
