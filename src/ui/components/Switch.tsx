import styles from "./Switch.module.css";

interface SwitchProps {
	/** What it switches; leave it out inside a `<label>`. */
	label?: string;
	on: boolean;
	disabled?: boolean;
	onChange: (on: boolean) => void;
}

export function Switch({ label, on, disabled, onChange }: SwitchProps) {
	return (
		<span className={styles.switch}>
			<input
				type="checkbox"
				role="switch"
				className={styles.input}
				aria-label={label}
				checked={on}
				aria-checked={on}
				disabled={disabled}
				onChange={(event) => onChange(event.currentTarget.checked)}
			/>
			<span className={styles.track} />
		</span>
	);
}
