import type { ComponentProps, ReactNode } from "react";
import { appStrings } from "../l10n/appStrings.ts";
import { classNames } from "../ui/components/classNames.ts";
import { Icon } from "../ui/icons/Icon.tsx";
import styles from "./AccountPage.module.css";

interface AccountPageProps {
	onClose?: () => void;
	onBack?: () => void;
	children: ReactNode;
}

/** The frame of every step of signing in. */
export function AccountPage({ onClose, onBack, children }: AccountPageProps) {
	return (
		<main className={styles.page}>
			{onBack && (
				<button
					type="button"
					className={classNames(styles.leave, styles.back)}
					onClick={onBack}
				>
					<Icon name="chevronLeft" size={20} />
					{appStrings.back}
				</button>
			)}
			{onClose && (
				<button
					type="button"
					className={classNames(styles.leave, styles.close)}
					aria-label={appStrings.close}
					onClick={onClose}
				>
					<Icon name="close" size={22} />
				</button>
			)}
			<div className={styles.content}>{children}</div>
		</main>
	);
}

export function MainButton(props: ComponentProps<"button">) {
	return <button type="button" className={styles.main} {...props} />;
}
