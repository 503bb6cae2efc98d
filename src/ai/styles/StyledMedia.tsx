/*
 * Loads a film or photo into its own element and, where a shader is given, draws it restyled onto
 * a canvas. Loading comes first: `take` reports the shape and sets `isLoaded`, for which seeking,
 * playing and drawing all wait. Each picture then goes from the element into a bitmap, through the
 * maker, and onto the canvas.
 */
import { useEffect, useEffectEvent, useRef, useState } from "react";
import { sizeWithin } from "../../../engine/render/placement.ts";
import type { Part } from "../../home/styles/styleProject.ts";
import { appStrings } from "../../l10n/appStrings.ts";
import { mediaKindOfPath } from "../../media/view/mediaKind.ts";
import { useMediaUrl } from "../../media/view/useMediaUrl.ts";
import { startVersionMaker } from "../../native/versionMaker.ts";
import { logWarning } from "../../platform/log/appLog.ts";
import styles from "./StyledMedia.module.css";

interface StyledMediaProps {
	path: string;
	/** Of a style; none shows the film or photo as it is. */
	shader: string | undefined;
	/** What plays of a film, again and again. */
	part: Part | undefined;
	/** Stands still while the phone has better to do. */
	isResting: boolean;
	/** Width by height. */
	onShape: (shape: number) => void;
}

/** Enough for a phone's screen, and drawn quickly. */
const longestSide = 720;

/** A film that plays, or a photo, drawn in a style as it is seen. */
export function StyledMedia({
	path,
	shader,
	part,
	isResting,
	onShape,
}: StyledMediaProps) {
	const url = useMediaUrl(path) ?? undefined;
	const isFilm = mediaKindOfPath(path) === "video";
	const film = useRef<HTMLVideoElement>(null);
	const photo = useRef<HTMLImageElement>(null);
	const canvas = useRef<HTMLCanvasElement>(null);
	const [isLoaded, setLoaded] = useState(false);
	// The function form keeps one maker across renders, whatever path or shader comes; the effect
	// below ends it with the component.
	const [maker] = useState(() => startVersionMaker());
	useEffect(() => () => maker.end(), [maker]);

	// Without a part the end is infinite, so only `loop` brings the film back to its start.
	const [fromSec, toSec] = part ?? [0, Number.POSITIVE_INFINITY];
	const keepToPart = useEffectEvent(() => {
		const { current } = film;
		if (!current) return;
		const at = current.currentTime;
		// A seek may land a little early, and without the slack that would set off another. With a
		// part from 2 to 5, a position of 1.95 stays, while 1.8 and 5 go back to 2.
		if (at < fromSec - 0.1 || at >= toSec) current.currentTime = fromSec;
	});
	// biome-ignore lint/correctness/useExhaustiveDependencies: shows where another part begins
	useEffect(() => {
		if (film.current && isLoaded) film.current.currentTime = fromSec;
	}, [fromSec, toSec, isLoaded]);
	useEffect(() => {
		if (!isLoaded) return;
		// For a photo `film.current` is null and nothing happens. A pause that interrupts `play()`
		// makes it reject, which does no harm here.
		if (isResting) film.current?.pause();
		else film.current?.play().catch(() => {});
	}, [isLoaded, isResting]);

	useEffect(() => {
		const source = film.current ?? photo.current;
		const context = canvas.current?.getContext("bitmaprenderer");
		if (!source || !context || !isLoaded || !shader || isResting) return;
		let isWanted = true;
		const draw = async () => {
			const { width, height } = sizeWithin(sizeOf(source), longestSide);
			const picture = await createImageBitmap(source, {
				resizeWidth: width,
				resizeHeight: height,
				resizeQuality: "medium",
			});
			// Time since the page began, not the film's position, so it doesn't jump back when the
			// film does.
			const seconds = performance.now() / 1000;
			const drawn = await maker.calls.restylePlaying(picture, shader, seconds);
			// The maker may answer after the cleanup; the bitmap is then closed to free its
			// memory, as no canvas takes it over.
			if (isWanted) context.transferFromImageBitmap(drawn);
			else drawn.close();
		};
		const follow = async () => {
			await draw();
			// A photo is drawn once. A film's next frame is asked for only after the last drawing
			// is done, so slow drawing skips frames instead of piling them up.
			while (isWanted && source instanceof HTMLVideoElement) {
				await new Promise((next) => source.requestVideoFrameCallback(next));
				if (isWanted) await draw();
			}
		};
		follow().catch(
			(error) => isWanted && logWarning("A style can't be shown", error),
		);
		return () => {
			isWanted = false;
		};
	}, [maker, isLoaded, shader, isResting]);

	const take = (source: HTMLVideoElement | HTMLImageElement) => {
		const { width, height } = sizeOf(source);
		// 1920 by 1080 gives about 1.78; 0 by 0 gives NaN, which becomes 1.
		onShape(width / height || 1);
		setLoaded(true);
	};
	return (
		<>
			{isFilm ? (
				<video
					ref={film}
					src={url}
					className={styles.media}
					muted
					loop
					playsInline
					preload="auto"
					onLoadedData={({ currentTarget }) => take(currentTarget)}
					onTimeUpdate={keepToPart}
				/>
			) : (
				<img
					ref={photo}
					src={url}
					alt={appStrings.photo}
					className={styles.media}
					draggable={false}
					onLoad={({ currentTarget }) => take(currentTarget)}
				/>
			)}
			<canvas ref={canvas} className={styles.media} hidden={!shader} />
		</>
	);
}

/**
 * The medium's own pixels, known only once it has loaded; an element's `width` needn't match them.
 */
const sizeOf = (source: HTMLVideoElement | HTMLImageElement) =>
	source instanceof HTMLVideoElement
		? { width: source.videoWidth, height: source.videoHeight }
		: { width: source.naturalWidth, height: source.naturalHeight };
