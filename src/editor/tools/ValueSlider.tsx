import { useLayoutEffect, useRef } from "react";
import { appStrings } from "../../l10n/appStrings.ts";
import type { ValueNotifier } from "../../platform/notifier.ts";
import { Slider } from "../../ui/components/Slider.tsx";
import { Icon } from "../../ui/icons/Icon.tsx";
import styles from "./ValueSlider.module.css";

interface ValueSliderProps {
	label: string;
	value: ValueNotifier<number>;
	max?: number;
	step?: number;
	/** Where the value returns to with a tap on it. */
	resetValue: number;
	format: (value: number) => string;
	/** A line in the middle that a value may pass. */
	markedValue?: number;
	onInput: (value: number) => void;
	/** The finger is up. */
	onChange?: (value: number) => void;
}

/** A slider of an open tool, under its name and value; a tap on the value resets it. */
export function ValueSlider({
	label,
	value,
	max,
	step,
	resetValue,
	format,
	markedValue,
	onInput,
	onChange,
}: ValueSliderProps) {
	const reset = useRef<HTMLButtonElement>(null);
	const text = useRef<HTMLSpanElement>(null);
	useLayoutEffect(() => {
		const show = () => {
			if (text.current) text.current.textContent = format(value.value);
			if (reset.current) reset.current.disabled = value.value === resetValue;
		};
		show();
		return value.listen(show);
	});
	return (
		<div className={styles.row}>
			<div className={styles.caption}>
				<span>{label}</span>
				<button
					ref={reset}
					type="button"
					className={styles.value}
					aria-label={`${label}: ${appStrings.reset}`}
					onClick={() => {
						onInput(resetValue);
						onChange?.(resetValue);
					}}
				>
					<Icon name="reset" size={14} />
					<span ref={text} />
				</button>
			</div>
			<Slider
				label={label}
				value={value}
				max={max}
				step={step}
				markedValue={markedValue}
				format={null}
				onInput={onInput}
				onChange={onChange}
			/>
		</div>
	);
}
