import { useEffect, useId, useRef } from "react";
import type { IconName } from "../icons/drawings.ts";
import { Icon } from "../icons/Icon.tsx";
import { showErrorToast, withdrawToast } from "../overlay/toasts.ts";
import styles from "./ChoiceRow.module.css";

interface ChoiceRowProps<Value> {
	/** What is chosen, for screen readers. */
	label: string;
	choices: readonly {
		value: Value;
		label: string;
		/** Before the label: what is special about it. */
		icon?: IconName;
		/** Why it can't be chosen now: a tap on it says so. */
		refusal?: string;
	}[];
	/** None of them shows as chosen when it is not among them. */
	value: Value | undefined;
	onChange: (value: Value) => void;
}

/** A few values side by side, of which one holds. */
export function ChoiceRow<Value extends string | number>({
	label,
	choices,
	value,
	onChange,
}: ChoiceRowProps<Value>) {
	const name = useId();
	const refusal = useRef<string>(undefined);
	// Whoever turns to something else has read it, or needn't.
	useEffect(() => () => withdrawToast(refusal.current), []);
	return (
		<div className={styles.row} role="radiogroup" aria-label={label}>
			{choices.map((choice) => (
				<label key={choice.value} className={styles.choice}>
					<input
						type="radio"
						name={name}
						checked={choice.value === value}
						aria-disabled={choice.refusal !== undefined}
						onChange={() => {
							if (!choice.refusal) {
								withdrawToast(refusal.current);
								return onChange(choice.value);
							}
							refusal.current = choice.refusal;
							void showErrorToast(choice.refusal);
						}}
					/>
					<bdi>
						{choice.icon && <Icon name={choice.icon} size={13} />}
						{choice.label}
					</bdi>
				</label>
			))}
		</div>
	);
}
