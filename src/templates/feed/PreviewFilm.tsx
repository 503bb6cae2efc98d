/*
 * Shows a template's thumbnail as a button and, while its page is current and uncovered, puts a
 * playing film into it. All instances share one video element: an effect moves it into the button
 * and its cleanup takes it out again, so at most one film is there at a time. Taps act on that
 * same element.
 */
import { useEffect, useRef } from "react";
import type { TemplateCard } from "../../../protocol/templates/templates.ts";
import { appStrings } from "../../l10n/appStrings.ts";
import { playHeard } from "../../media/view/playHeard.ts";
import { useReducedMotion } from "../../ui/motion/useReducedMotion.ts";
import { useIsUncovered } from "../../ui/overlay/useLayer.ts";
import styles from "./PreviewFilm.module.css";
import { TemplatePicture } from "./TemplatePicture.tsx";
import { useTemplateFile } from "./useTemplateFile.ts";

interface PreviewFilmProps {
	template: TemplateCard;
	isCurrent: boolean;
}

/** Phones let a player be heard that a tap has started once, and so all films share one. */
let player: HTMLVideoElement | undefined;

function thePlayer(): HTMLVideoElement {
	if (player) return player;
	player = document.createElement("video");
	player.loop = true;
	player.playsInline = true;
	player.disableRemotePlayback = true;
	return player;
}

/** The film that shows what a template makes. It plays, with its sound, only while it is in sight. */
export function PreviewFilm({ template, isCurrent }: PreviewFilmProps) {
	const url = useTemplateFile(template.previewR2Url);
	const place = useRef<HTMLButtonElement>(null);
	const isStill = useReducedMotion();
	const isUncovered = useIsUncovered();
	const isPlayed = isCurrent && isUncovered;
	// React runs the cleanups of a commit before its new effects, so after a swipe the old page
	// has let go of the shared player when the new one takes it.
	useEffect(() => {
		const { current: element } = place;
		if (!isPlayed || !url || !element) return;
		const video = thePlayer();
		// With reduced motion, coming back to the app starts nothing; the film then plays only
		// after a tap.
		const hide = () => {
			if (document.hidden) video.pause();
			else if (!isStill) void playHeard(video);
		};
		// The mark is set once a first frame is loaded, not already when the player is put in
		// place.
		const showFilm = () => element.toggleAttribute("data-plays", true);
		video.addEventListener("loadeddata", showFilm);
		video.src = url;
		element.append(video);
		if (!isStill) void playHeard(video);
		document.addEventListener("visibilitychange", hide);
		return () => {
			document.removeEventListener("visibilitychange", hide);
			video.removeEventListener("loadeddata", showFilm);
			element.removeAttribute("data-plays");
			video.pause();
			video.remove();
			// Only this gives the decoder back at once.
			video.removeAttribute("src");
			// Taking src away alone would leave the old film loaded; load() makes the element drop
			// it.
			video.load();
		};
	}, [isPlayed, isStill, url]);

	// A tap starts a paused film, gives sound to one that plays muted, and pauses one that can be
	// heard. A muted film thus takes two taps to stop.
	const toggle = () => {
		const video = thePlayer();
		if (video.paused) void playHeard(video);
		else if (video.muted) video.muted = false;
		else video.pause();
	};
	return (
		<button
			ref={place}
			type="button"
			className={styles.film}
			data-wide={template.canvasWidth >= template.canvasHeight || undefined}
			aria-label={appStrings.play}
			onClick={toggle}
		>
			<TemplatePicture path={template.thumbnailR2Url} fit="contain" />
		</button>
	);
}
