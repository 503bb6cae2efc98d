import { Icon } from "../icons/Icon.tsx";
import styles from "./DarkModeToggle.module.css";

interface DarkModeToggleProps {
	label: string;
	dark: boolean;
	onChange: (dark: boolean) => void;
}

/** Sun on one side, moon on the other, and a knob that shows which one reigns. */
export function DarkModeToggle({ label, dark, onChange }: DarkModeToggleProps) {
	return (
		<button
			type="button"
			role="switch"
			aria-checked={dark}
			aria-label={label}
			className={styles.toggle}
			onClick={() => onChange(!dark)}
		>
			<Icon name="sun" size={16} />
			<Icon name="dark" size={15} />
			<span className={styles.knob}>
				<Icon name="dark" size={16} />
				<Icon name="sun" size={16} />
			</span>
		</button>
	);
}
