import type { IconName } from "../ui/icons/drawings.ts";
import { Icon } from "../ui/icons/Icon.tsx";
import styles from "./StartButton.module.css";

interface StartButtonProps {
	icon: IconName;
	title: string;
	hint: string;
	onClick: () => void;
}

/**
 * A way into an editor, as large as it is important. One alone is as wide as the
 * screen; two share it.
 */
export function StartButton({ icon, title, hint, onClick }: StartButtonProps) {
	return (
		<button type="button" className={styles.button} onClick={onClick}>
			<span className={styles.icon}>
				<Icon name={icon} size={26} />
			</span>
			<span className={styles.texts}>
				<span className={styles.title}>{title}</span>
				<span className={styles.hint}>{hint}</span>
			</span>
		</button>
	);
}
