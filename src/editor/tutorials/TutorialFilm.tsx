/*
 * Fetches a film when it is first shown and plays it inside a button that stops and resumes it.
 * useFilm turns the stored file into an object URL; the component's effect then brings the video
 * in line with isPlaying and isShown. After a failure, retry only clears the flag, which makes the
 * film count as missing again and so starts a new fetch.
 */
import { useEffect, useRef, useState } from "react";
import { openStorageFile } from "../../backend/storage/storageFiles.ts";
import { LoadFailed } from "../../content/catalog/LoadFailed.tsx";
import { appStrings } from "../../l10n/appStrings.ts";
import { logWarning } from "../../platform/log/appLog.ts";
import { Spinner } from "../../ui/components/Spinner.tsx";
import { Icon } from "../../ui/icons/Icon.tsx";
import { useReducedMotion } from "../../ui/motion/useReducedMotion.ts";
import styles from "./TutorialFilm.module.css";

interface TutorialFilmProps {
	path: string;
	/** It is fetched when it is shown first, and stays on the device. */
	isShown: boolean;
}

/** A silent film that begins by itself, again and again; a tap stops it and lets it go on. */
export function TutorialFilm({ path, isShown }: TutorialFilmProps) {
	const { url, hasFailed, retry } = useFilm(path, isShown);
	const video = useRef<HTMLVideoElement>(null);
	const isStill = useReducedMotion();
	// Where reduced motion is asked for, the film waits for a tap. Only the first render reads
	// this.
	const [isPlaying, setPlaying] = useState(!isStill);
	useEffect(() => {
		if (!url || !video.current) return;
		// Hiding pauses the video but leaves isPlaying alone, so a film that was running goes on
		// when it is shown again.
		if (!isPlaying || !isShown) return video.current.pause();
		// A phone that saves power wants to be asked.
		video.current.play().catch(({ name }) => {
			// Other rejections leave the button as it is, such as the AbortError when pause()
			// interrupts a play() that is still pending.
			if (name === "NotAllowedError") setPlaying(false);
		});
	}, [url, isPlaying, isShown]);
	if (hasFailed) return <LoadFailed onRetry={retry} />;
	if (!url) return <Spinner />;
	return (
		<button
			type="button"
			className={styles.film}
			aria-label={isPlaying ? appStrings.pause : appStrings.play}
			onClick={() => setPlaying(!isPlaying)}
		>
			<video ref={video} src={url} muted loop playsInline />
			{!isPlaying && (
				<span className={styles.play}>
					<Icon name="playButton" size={28} />
				</span>
			)}
		</button>
	);
}

function useFilm(path: string, isWanted: boolean) {
	const [url, setUrl] = useState<string>();
	const [hasFailed, setFailed] = useState(false);
	// Hiding the film while it loads makes this false, which aborts the fetch; showing it again
	// begins anew. Once a URL is there, hiding no longer matters.
	const isMissing = isWanted && !url && !hasFailed;
	useEffect(() => {
		if (!isMissing) return;
		const leaving = new AbortController();
		const { signal } = leaving;
		openStorageFile(path, { signal }).then(
			(file) => signal.aborted || setUrl(URL.createObjectURL(file)),
			(error) => {
				if (signal.aborted) return;
				logWarning(`${path} can't be shown`, error);
				setFailed(true);
			},
		);
		return () => leaving.abort();
	}, [path, isMissing]);
	// An object URL holds its file in memory until it is revoked, here when another one replaces
	// it or the film is unmounted.
	useEffect(() => () => void (url && URL.revokeObjectURL(url)), [url]);
	return { url, hasFailed, retry: () => setFailed(false) };
}
