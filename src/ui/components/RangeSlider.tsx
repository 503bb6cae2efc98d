import {
	type CSSProperties,
	type PointerEvent,
	useLayoutEffect,
	useRef,
} from "react";
import type { ValueNotifier } from "../../platform/notifier.ts";
import { dragWith } from "../dragWith.ts";
import styles from "./RangeSlider.module.css";

export type Range = readonly [start: number, end: number];

interface RangeSliderProps {
	/** Read out for each of the two ends. */
	labels: readonly [start: string, end: string];
	/** Parts of the whole, from 0 to 1. */
	value: Range;
	/** The ends come no closer to each other. */
	shortest?: number;
	/** Further apart, one takes the other along. */
	longest?: number;
	format: (value: number) => string;
	/** A line between them, from 0 to 1, that is followed without rendering. */
	position?: ValueNotifier<number>;
	/** Every movement. */
	onInput: (value: Range) => void;
	/** The finger or the key is up. */
	onChange: (value: Range) => void;
}

/** Fingers set it ten times as finely. */
const keyStep = 0.01;

const arrows: Partial<Record<string, -1 | 1>> = {
	ArrowLeft: -1,
	ArrowDown: -1,
	ArrowRight: 1,
	ArrowUp: 1,
};

/** Two thumbs that hold a part of something between them. */
export function RangeSlider({
	labels,
	value: [start, end],
	shortest = 0,
	longest = 1,
	format,
	position,
	onInput,
	onChange,
}: RangeSliderProps) {
	const track = useRef<HTMLSpanElement>(null);
	const line = useRef<HTMLSpanElement>(null);
	useLayoutEffect(() => {
		const place = () =>
			line.current?.style.setProperty("--position", `${position?.value}`);
		place();
		return position?.listen(place);
	}, [position]);
	const gap = Math.min(shortest, 1);
	const moveStart = (to: number): Range => {
		const moved = Math.max(0, Math.min(to, end - gap));
		return [moved, Math.min(end, moved + longest)];
	};
	const moveEnd = (to: number): Range => {
		const moved = Math.min(1, Math.max(to, start + gap));
		return [Math.max(start, moved - longest), moved];
	};
	/** Beside the thumbs, a finger takes the nearer one. */
	const takeNearer = (event: PointerEvent) => {
		const isOnThumb = event.target instanceof HTMLInputElement;
		const box = track.current?.getBoundingClientRect();
		if (!box || isOnThumb || event.button || !event.isPrimary) return;
		const at = (event.clientX - box.left) / box.width;
		const move = at - start < end - at ? moveStart : moveEnd;
		let moved = move(at);
		onInput(moved);
		dragWith(event, track.current, {
			slipPixels: 0,
			onMove(way) {
				moved = move(at + way);
				onInput(moved);
			},
			onEnd: () => onChange(moved),
		});
	};
	const thumb = (label: string, at: number, move: (to: number) => Range) => (
		<input
			type="range"
			className={styles.thumb}
			aria-label={label}
			aria-valuetext={format(at)}
			min={0}
			max={1}
			step={0.001}
			value={at}
			onChange={(event) => onInput(move(Number(event.currentTarget.value)))}
			onPointerUp={() => onChange([start, end])}
			onKeyDown={(event) => {
				const way = arrows[event.key];
				if (!way) return;
				event.preventDefault();
				onInput(move(at + way * keyStep));
			}}
			onKeyUp={({ key }) => key !== "Tab" && onChange([start, end])}
		/>
	);
	return (
		<div
			className={styles.slider}
			style={{ "--start": start, "--end": end } as CSSProperties}
			onPointerDown={takeNearer}
		>
			<span ref={track} className={styles.track}>
				<span className={styles.held} />
				{position && <span ref={line} className={styles.position} />}
			</span>
			{thumb(labels[0], start, moveStart)}
			{thumb(labels[1], end, moveEnd)}
		</div>
	);
}
