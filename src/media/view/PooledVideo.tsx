import { useEffect, useEffectEvent, useRef } from "react";
import { videoPool } from "../../native/videoPool.ts";
import { useIsUncovered } from "../../ui/overlay/useLayer.ts";
import { whenStill } from "../../ui/whenStill.ts";
import styles from "./MediaView.module.css";

interface PooledVideoProps {
	url: string;
	label: string;
	/** Shows its first picture instead of playing. */
	paused?: boolean;
	onLoad: (video: HTMLVideoElement) => void;
	onError: () => void;
}

/** More than three tenths of a video are on screen. */
const threshold = 0.301;
const mostRetries = 3;

/** Plays silently, again and again, while it is on screen; then its player serves others. */
export function PooledVideo({
	url,
	label,
	paused,
	onLoad,
	onError,
}: PooledVideoProps) {
	const place = useRef<HTMLSpanElement>(null);
	const isUncovered = useIsUncovered();
	const loaded = useEffectEvent(onLoad);
	const failed = useEffectEvent(onError);

	useEffect(() => {
		const element = place.current;
		if (!element || !isUncovered) return;
		let timer: number | undefined;
		let callOff: (() => void) | undefined;
		let callOffShowing: (() => void) | undefined;
		let giveBack: (() => void) | undefined;
		let retries = 0;
		let shown: HTMLVideoElement | undefined;
		const leave = () => {
			shown = undefined;
			clearTimeout(timer);
			callOffShowing?.();
			giveBack?.();
			giveBack = undefined;
			delete element.dataset.shown;
		};
		const play = () => void shown?.play().catch(() => {});
		/** Phones stop all videos of an app that is left, and some don't let them go on. */
		const goOn = () => document.hidden || play();
		document.addEventListener("visibilitychange", goOn);
		const begin = (video: HTMLVideoElement) => {
			element.append(video);
			loaded(video);
			const show = () => {
				if (video.parentNode === element) element.dataset.shown = "";
			};
			if (paused) {
				// Some phones show a first picture only at a time after zero.
				video.currentTime = 0.001;
				show();
			} else {
				// Black until then. Refused, to save power perhaps: the poster stays.
				video.requestVideoFrameCallback(show);
				shown = video;
				play();
			}
		};
		const borrow = () => {
			giveBack = videoPool.borrow(url, {
				onReady(video) {
					callOffShowing = whenStill(() => begin(video), 0);
				},
				onTaken: leave,
				onError() {
					if (retries === mostRetries) failed();
					else timer = window.setTimeout(borrow, ++retries * 1000);
				},
			});
		};
		const observer = new IntersectionObserver(
			(entries) => {
				callOff?.();
				// A video that only flies past is not worth loading.
				callOff = whenStill(() => {
					if (entries.at(-1)?.isIntersecting === !!giveBack) return;
					leave();
					retries = 0;
					if (entries.at(-1)?.isIntersecting) borrow();
				});
			},
			{ threshold },
		);
		observer.observe(element);
		return () => {
			observer.disconnect();
			document.removeEventListener("visibilitychange", goOn);
			callOff?.();
			leave();
		};
	}, [url, isUncovered, paused]);

	return (
		<span
			ref={place}
			className={styles.video}
			{...(label && { role: "img", "aria-label": label })}
		/>
	);
}
