import { useEffectEvent, useLayoutEffect, useRef } from "react";
import { ValueNotifier } from "../../platform/notifier.ts";
import { followInTurns } from "../followInTurns.ts";
import { classNames } from "./classNames.ts";
import styles from "./Slider.module.css";

interface SliderProps {
	/** What it sets, for screen readers. */
	label: string;
	/** A holder is followed without rendering again, except under the finger. */
	value: number | ValueNotifier<number>;
	min?: number;
	max?: number;
	/** 0 for any value in between. */
	step?: number;
	disabled?: boolean;
	/** Where the coloured part begins. */
	fill?: "startFromBegin" | "startFromMid";
	thumb?: "dot" | "pill" | "disc";
	/** A line in the middle, coloured above this value. */
	markedValue?: number;
	/** The text above the thumb while it moves; `null` for none. */
	format?: ((value: number) => string) | null;
	/** While it moves, as often as it can be seen to. Write it to the picture, not to React state. */
	onInput?: (value: number) => void;
	/** The finger is up: the value that stays. */
	onChange?: (value: number) => void;
}

/** Moves on its own under the finger; `value` sets it from outside. */
export function Slider({
	label,
	value,
	min = 0,
	max = 100,
	step = 1,
	disabled,
	fill = "startFromBegin",
	thumb = "dot",
	markedValue,
	format = (shown) => String(Math.round(shown * 100) / 100),
	onInput,
	onChange,
}: SliderProps) {
	const root = useRef<HTMLDivElement>(null);
	const filled = useRef<HTMLSpanElement>(null);
	const input = useRef<HTMLInputElement>(null);
	const bubble = useRef<HTMLSpanElement>(null);
	const isHeld = useRef(false);

	const show = (shown: number) => {
		const element = root.current;
		if (!element || !filled.current) return;
		const part = max > min ? (shown - min) / (max - min) : 0;
		const at = Math.min(1, Math.max(0, part));
		const origin = fill === "startFromMid" ? 0.5 : 0;
		// Painting is all that this costs; a new size or place would cost a layout.
		const length = Math.abs(at - origin);
		const start = Math.min(at, origin) / (1 - length || 1);
		const { style } = filled.current;
		style.backgroundSize = `${length * 100}% 100%`;
		style.backgroundPosition = `${start * 100}% 0`;
		element.classList.toggle(
			styles.untouched as string,
			thumb === "dot" && fill === "startFromBegin" && shown <= min,
		);
		element.classList.toggle(
			styles.past as string,
			markedValue !== undefined && shown > markedValue,
		);
		if (format) {
			const text = format(shown);
			input.current?.setAttribute("aria-valuetext", text);
			if (bubble.current) bubble.current.textContent = text;
			bubble.current?.style.setProperty("--at", String(at));
		}
	};

	// Runs after every render, so that it also follows a new range or format.
	useLayoutEffect(() => {
		const take = () => {
			const element = input.current;
			if (!element || (isHeld.current && value instanceof ValueNotifier))
				return;
			const current = value instanceof ValueNotifier ? value.value : value;
			element.value = String(current);
			show(current);
		};
		take();
		return value instanceof ValueNotifier ? value.listen(take) : undefined;
	});

	const now = () => Number(input.current?.value);
	const tell = useEffectEvent(() => onInput?.(now()));
	const showMoved = useEffectEvent(() => show(now()));
	const settled = useEffectEvent(() => {
		show(now());
		onChange?.(now());
	});
	useLayoutEffect(() => {
		const element = input.current;
		if (!element) return;
		// The browser moves the thumb with the finger.
		const follow = followInTurns({ picture: tell, lighter: showMoved });
		const end = new AbortController();
		const listen = (type: string, act: () => void) =>
			element.addEventListener(
				type,
				(event) => {
					event.stopPropagation();
					act();
				},
				{ signal: end.signal },
			);
		listen("input", follow.news);
		// The browser's own `change` comes once, when the finger or the key is up.
		listen("change", () => {
			follow.stop();
			settled();
		});
		let stopHearing = () => {};
		const hold = ({ type }: Event) => {
			isHeld.current = type === "pointerdown";
			stopHearing();
			if (isHeld.current) stopHearing = hearFirst(element, follow);
		};
		element.addEventListener("pointerdown", hold, { signal: end.signal });
		// A mouse may be let go elsewhere.
		for (const type of ["pointerup", "pointercancel"])
			window.addEventListener(type, hold, {
				capture: true,
				signal: end.signal,
			});
		return () => {
			follow.stop();
			stopHearing();
			end.abort();
		};
	}, []);

	return (
		<div
			ref={root}
			className={classNames(
				styles.slider,
				thumb !== "dot" && styles[thumb],
				disabled && styles.disabled,
			)}
		>
			<span className={styles.track}>
				{markedValue !== undefined && <span className={styles.mark} />}
				<span ref={filled} className={styles.active} />
			</span>
			<input
				ref={input}
				className={styles.input}
				type="range"
				aria-label={label}
				min={min}
				max={max}
				step={step || "any"}
				disabled={disabled}
			/>
			{format && <span ref={bubble} className={styles.bubble} aria-hidden />}
		</div>
	);
}

/**
 * Tells of the input under a finger before the page around hears of it, and keeps the finger's
 * movements to itself: asking everybody about each would take longer than what they lead to.
 */
function hearFirst(
	element: HTMLElement,
	{ news, moved }: ReturnType<typeof followInTurns>,
): () => void {
	const end = new AbortController();
	const options = { capture: true, passive: true, signal: end.signal };
	const hear = { input: news, pointermove: moved, touchmove: () => {} };
	for (const [type, tell] of Object.entries(hear))
		window.addEventListener(
			type,
			(event) => {
				if (event.target !== element) return;
				event.stopPropagation();
				tell();
			},
			options,
		);
	return () => end.abort();
}
