import { Icon } from "../ui/icons/Icon.tsx";
import styles from "./badges.module.css";

export function MailBadge() {
	return (
		<div className={styles.badge}>
			<span className={styles.sparkle}>
				<Icon name="sparkles" size={14} />
			</span>
			<span className={styles.sparkle}>
				<Icon name="sparkles" size={10} />
			</span>
			<div className={styles.mail}>
				<Icon name="email" size={44} />
			</div>
		</div>
	);
}

export function SuccessBadge() {
	return (
		<div className={styles.badge}>
			<div className={styles.ring} />
			<div className={styles.ring} />
			<div className={styles.success}>
				<Icon name="done" size={48} />
			</div>
		</div>
	);
}

export function CreditBadge({ text }: { text: string }) {
	return (
		<div className={styles.credits}>
			<Icon name="lightning" size={16} />
			{text}
		</div>
	);
}
