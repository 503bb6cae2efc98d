import { useEffect, useEffectEvent, useRef } from "react";
import { PacedThumbnails } from "../../../editor/video/timelineView/stage/pacedThumbnails.ts";
import { ThumbnailStrip } from "../../../editor/video/timelineView/strips/thumbnailStrip.ts";
import { appStrings } from "../../../l10n/appStrings.ts";
import type { TimelineItem } from "../../../project/timelineItem.ts";
import { formatDecimal } from "../../../ui/formatDecimal.ts";
import styles from "./PartStrip.module.css";

interface PartStripProps {
	item: TimelineItem;
	/** Of the video. */
	path: string;
	/** So long is the part that is seen. */
	partSec: number;
	/** Where the part begins in the video, while a finger moves it. */
	onMove: (startSec: number) => void;
	onRest: (startSec: number) => void;
}

const height = 60;
/** A finger still finds its way through so many widths of the strip. */
const mostWidths = 6;
const restMs = 120;

/** A video as a strip that one finger moves beneath a frame: what lies in the frame is seen. */
export function PartStrip({
	item,
	path,
	partSec,
	onMove,
	onRest,
}: PartStripProps) {
	const scroller = useRef<HTMLDivElement>(null);
	const film = useRef<HTMLDivElement>(null);
	const frame = useRef<HTMLDivElement>(null);
	const moved = useEffectEvent(onMove);
	const rested = useEffectEvent(onRest);

	useEffect(() => {
		const row = scroller.current;
		const place = film.current;
		if (!row || !place || !frame.current) return;
		const { contentDurationSec, contentOffsetSec, trimStartSec } = item;
		const width = row.clientWidth;
		// A short part of a long video has a smaller frame, so that its end is not miles away.
		const pixelsPerSecond = Math.max(
			Math.min(
				(0.6 * width) / partSec,
				(mostWidths * width) / contentDurationSec,
			),
			56 / partSec,
		);
		const frameWidth = partSec * pixelsPerSecond;
		const margin = (width - frameWidth) / 2;
		frame.current.style.inlineSize = `${frameWidth}px`;
		place.style.inlineSize = `${contentDurationSec * pixelsPerSecond}px`;
		place.style.marginInline = `${margin}px`;
		row.scrollLeft = (contentOffsetSec + trimStartSec) * pixelsPerSecond;

		const whole = {
			...item,
			startSec: 0,
			trimStartSec: 0,
			contentOffsetSec: 0,
			durationSec: contentDurationSec,
			speedFactor: 1,
			speedSegments: [],
		};
		const strip = new ThumbnailStrip(place, height, () => path);
		const pictures = new PacedThumbnails(() => strip.refresh());
		const stopPictures = pictures.follow();
		const draw = () => {
			const from = row.scrollLeft - margin;
			const end = contentDurationSec * pixelsPerSecond;
			const within = (from: number, to: number) => ({
				from: Math.max(0, from),
				to: Math.min(end, to),
			});
			const wanted = strip.show(
				whole,
				pixelsPerSecond,
				within(from, from + width),
				within(from - width, from + 2 * width),
			);
			pictures.read(() => wanted, 100);
		};
		draw();

		const lastStart = Math.max(0, contentDurationSec - partSec);
		const startNow = () =>
			Math.min(lastStart, Math.max(0, row.scrollLeft / pixelsPerSecond));
		let isTouched = false;
		let timer: ReturnType<typeof setTimeout> | undefined;
		const rest = () => {
			clearTimeout(timer);
			// A finger may hold it still.
			if (isHeld) return;
			rested(startNow());
		};
		let isHeld = false;
		const end = new AbortController();
		const { signal } = end;
		row.addEventListener(
			"scroll",
			() => {
				draw();
				if (!isTouched) return;
				moved(startNow());
				clearTimeout(timer);
				timer = setTimeout(rest, restMs);
			},
			{ signal, passive: true },
		);
		const hold = () => {
			isTouched = true;
			isHeld = true;
		};
		const release = () => {
			if (!isHeld) return;
			isHeld = false;
			clearTimeout(timer);
			timer = setTimeout(rest, restMs);
		};
		row.addEventListener("touchstart", hold, { signal, passive: true });
		row.addEventListener("touchend", release, { signal, passive: true });
		row.addEventListener("touchcancel", release, { signal, passive: true });
		row.addEventListener("wheel", () => (isTouched = true), {
			signal,
			passive: true,
		});
		row.addEventListener("keydown", () => (isTouched = true), { signal });
		return () => {
			end.abort();
			clearTimeout(timer);
			stopPictures();
			strip.free();
		};
	}, [item, partSec, path]);

	return (
		<div className={styles.strip}>
			<section
				ref={scroller}
				className={styles.scroller}
				aria-label={appStrings.trim}
				// biome-ignore lint/a11y/noNoninteractiveTabindex: keys scroll it
				tabIndex={0}
			>
				<div ref={film} className={styles.film} />
			</section>
			<div ref={frame} className={styles.frame}>
				<span>{formatDecimal(partSec, 1)}s</span>
			</div>
		</div>
	);
}
