import { type CSSProperties, useLayoutEffect, useRef } from "react";
import { appStrings } from "../../l10n/appStrings.ts";
import type { ValueNotifier } from "../../platform/notifier.ts";
import { formatDecimal } from "../formatDecimal.ts";
import type { IconName } from "../icons/drawings.ts";
import { Icon } from "../icons/Icon.tsx";
import { paceOf, readingMs } from "../paceOf.ts";
import type { ValueRange } from "../valueRange.ts";
import { IconButton } from "./IconButton.tsx";
import { Slider } from "./Slider.tsx";
import styles from "./SliderRow.module.css";
import { useSlide } from "./useSlide.ts";

export interface SliderRowProps {
	label: string;
	range: ValueRange;
	/** Followed without rendering. */
	value: ValueNotifier<number>;
	color?: string;
	/** There is nothing to change yet; the row keeps its place. */
	disabled?: boolean;
	/** Buttons that lead to the least and the most. */
	ends?: readonly [least: IconName, most: IconName];
	/** While the finger moves. */
	onInput: (value: number) => void;
	/** The finger is up: the value that stays. */
	onChange: (value: number) => void;
}

/** A slider of an open tool between its name and value; a tap on the value resets it. */
export function SliderRow({
	label,
	range,
	value,
	color,
	disabled,
	ends,
	onInput,
	onChange,
}: SliderRowProps) {
	const { min, max, neutral, step } = range;
	const { slideTo, stop } = useSlide(value, onInput, onChange);
	const buttonTo = (end: number, icon?: IconName) =>
		icon && (
			<IconButton
				icon={icon}
				size={20}
				label={`${label}: ${format(end, range)}`}
				disabled={disabled}
				onClick={() => slideTo(end)}
			/>
		);
	const reset = useRef<HTMLButtonElement>(null);
	const text = useRef<HTMLElement>(null);
	useLayoutEffect(() => {
		const show = () => {
			// The same piece of text stays, for a new one would be laid out from the start.
			const shown = text.current?.firstChild;
			if (shown) shown.nodeValue = format(value.value, range);
			if (reset.current)
				reset.current.disabled = disabled || value.value === neutral;
		};
		show();
		const paced = paceOf(readingMs, show);
		const stop = value.listen(paced.run);
		return () => {
			stop();
			paced.stop();
		};
	});
	return (
		<div
			className={styles.row}
			style={color ? ({ "--accent": color } as CSSProperties) : undefined}
		>
			<span>{label}</span>
			<div className={styles.slider}>
				{buttonTo(min, ends?.[0])}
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
						stop();
						value.value = to;
						onInput(to);
					}}
					onChange={(chosen) => {
						value.value = chosen;
						onChange(chosen);
					}}
				/>
				{buttonTo(max, ends?.[1])}
			</div>
			<button
				ref={reset}
				type="button"
				className={styles.value}
				onClick={() => onChange(neutral)}
			>
				<Icon name="reset" size={14} />
				<span className={styles.said}>{`${label}: ${appStrings.reset}`}</span>
				<span>
					<bdi ref={text}>{neutral}</bdi>
				</span>
			</button>
		</div>
	);
}

function format(value: number, { unit, step = 1 }: ValueRange): string {
	if (unit === "s") return `${formatDecimal(value, step < 0.1 ? 2 : 1)} s`;
	return `${Math.round(value)}${unit ?? ""}`;
}
