import {
	type CSSProperties,
	useEffect,
	useLayoutEffect,
	useRef,
	useState,
} from "react";
import { appStrings } from "../../l10n/appStrings.ts";
import type { ValueNotifier } from "../../platform/notifier.ts";
import { Slider } from "../../ui/components/Slider.tsx";
import { Icon } from "../../ui/icons/Icon.tsx";
import type { ValueRange } from "../valueRange.ts";
import { paceOf } from "./paceOf.ts";
import styles from "./SliderRow.module.css";

export interface SliderRowProps {
	label: string;
	range: ValueRange;
	/** Followed without rendering. */
	value: ValueNotifier<number>;
	color?: string;
	/** There is nothing to change yet; the row keeps its place. */
	disabled?: boolean;
	/** Every movement of the finger. */
	onInput: (value: number) => void;
	/** The finger is up: the value that stays. */
	onChange: (value: number) => void;
}

const readingMs = 80;
const pictureMs = 30;

/** A slider of an open tool between its name and value; a tap on the value resets it. */
export function SliderRow({
	label,
	range,
	value,
	color,
	disabled,
	onInput,
	onChange,
}: SliderRowProps) {
	const { min, max, neutral, step } = range;
	const reset = useRef<HTMLButtonElement>(null);
	const text = useRef<HTMLElement>(null);
	useLayoutEffect(() => {
		const show = () => {
			if (text.current) text.current.textContent = format(value.value, range);
			if (reset.current)
				reset.current.disabled = disabled || value.value === neutral;
		};
		show();
		// Nobody reads sixty numbers a second.
		const paced = paceOf(readingMs, show);
		const stop = value.listen(paced.run);
		return () => {
			stop();
			paced.stop();
		};
	});
	// The picture follows as often as it can be seen to; the thumb follows each movement.
	const moved = useRef(0);
	const latest = useRef(onInput);
	latest.current = onInput;
	const [follow] = useState(() =>
		paceOf(pictureMs, () => latest.current(moved.current)),
	);
	useEffect(() => follow.stop, [follow]);
	return (
		<div
			className={styles.row}
			style={color ? ({ "--accent": color } as CSSProperties) : undefined}
		>
			<span>{label}</span>
			<Slider
				label={label}
				value={value}
				min={min}
				max={max}
				step={step}
				fill={min < 0 ? "startFromMid" : "startFromBegin"}
				markedValue={neutral === (min + max) / 2 ? neutral : undefined}
				format={null}
				disabled={disabled}
				onInput={(to) => {
					moved.current = to;
					value.value = to;
					follow.run();
				}}
				onChange={(chosen) => {
					follow.stop();
					onChange(chosen);
				}}
			/>
			<button
				ref={reset}
				type="button"
				className={styles.value}
				aria-label={`${label}: ${appStrings.reset}`}
				onClick={() => onChange(neutral)}
			>
				<Icon name="reset" size={14} />
				<span>
					<bdi ref={text} />
				</span>
			</button>
		</div>
	);
}

function format(value: number, { unit, step = 1 }: ValueRange): string {
	if (unit === "s") return `${value.toFixed(step < 0.1 ? 2 : 1)} s`;
	return `${Math.round(value)}${unit ?? ""}`;
}
