import type { IconName } from "../ui/icons/drawings.ts";
import { Icon } from "../ui/icons/Icon.tsx";
import styles from "./StartButton.module.css";

interface StartButtonProps {
	icon: IconName;
	title: string;
	/** What is done there; without it the button is a smaller one. */
	hint?: string;
	onClick: () => void;
}

/** A way to begin, as large as it is important. */
export function StartButton({ icon, title, hint, onClick }: StartButtonProps) {
	return (
		<button
			type="button"
			className={hint ? styles.button : styles.small}
			onClick={onClick}
		>
			<span className={styles.icon}>
				<Icon name={icon} size={hint ? 26 : 20} />
			</span>
			<span className={styles.texts}>
				<span className={styles.title}>{title}</span>
				{hint && <span className={styles.hint}>{hint}</span>}
			</span>
		</button>
	);
}
