import { useEffect, useRef, useState } from "react";

interface LoopingVideoProps {
	url: string;
	label: string;
	muted?: boolean;
	/** Waits at its first picture. */
	paused?: boolean;
	loop?: boolean;
	onLoad: () => void;
	onError: () => void;
}

/**
 * Plays while it is in sight. Browsers decode only a few videos at a time, so
 * one that is far away gives its decoder back.
 */
export function LoopingVideo({
	url,
	label,
	muted = true,
	paused = false,
	loop = !paused,
	onLoad,
	onError,
}: LoopingVideoProps) {
	const video = useRef<HTMLVideoElement>(null);
	const [isNear, setIsNear] = useState(false);

	useEffect(() => {
		const element = video.current;
		if (!element) return;
		const nearby = new IntersectionObserver(
			([entry]) => setIsNear(entry?.isIntersecting ?? false),
			{ rootMargin: "50%" },
		);
		const inSight = new IntersectionObserver(([entry]) => {
			// Refused without sound or before the first tap: the first picture stays.
			if (entry?.isIntersecting && !paused) element.play().catch(() => {});
			else element.pause();
		});
		nearby.observe(element);
		inSight.observe(element);
		return () => {
			nearby.disconnect();
			inSight.disconnect();
		};
	}, [paused]);

	return (
		<video
			ref={video}
			// Some phones show a first picture only at a time after zero.
			src={isNear ? `${url}#t=0.001` : undefined}
			aria-label={label || undefined}
			aria-hidden={!label}
			muted={muted}
			loop={loop}
			playsInline
			preload="metadata"
			onLoadedData={onLoad}
			onError={onError}
		/>
	);
}
