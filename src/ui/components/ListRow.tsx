/*
 * Lays out one row of a list: an icon, a title with an optional subtitle, and whatever belongs at
 * the end. The same content goes into a button when there is something to do on a tap, and into a
 * plain div otherwise.
 */
import type { ReactNode } from "react";
import type { IconName } from "../icons/drawings.ts";
import { Icon } from "../icons/Icon.tsx";
import { classNames } from "./classNames.ts";
import styles from "./ListRow.module.css";

interface ListRowProps {
	icon?: IconName;
	title: ReactNode;
	subtitle?: ReactNode;
	/** At the end of the row: a value, a switch, a badge. */
	trailing?: ReactNode;
	/** Leads to another page, and shows that. */
	leads?: boolean;
	/** The choice in force among its neighbours. */
	selected?: boolean;
	danger?: boolean;
	/**
	 * Reaches only a row with onClick; a plain one has nothing to disable.
	 */
	disabled?: boolean;
	onClick?: () => void;
}

export function ListRow({
	icon,
	title,
	subtitle,
	trailing,
	leads,
	selected,
	danger,
	disabled,
	onClick,
}: ListRowProps) {
	// The end of the row exists only if something goes there, in a fixed order: the trailing
	// content, the check mark, then the arrow.
	const content = (
		<>
			{icon && <Icon name={icon} size={22} className={styles.icon} />}
			<span className={styles.texts}>
				<span className={styles.title}>{title}</span>
				{subtitle && <div className={styles.subtitle}>{subtitle}</div>}
			</span>
			{(trailing || leads || selected) && (
				<span className={styles.trailing}>
					{trailing}
					{selected && (
						<Icon name="done" size={20} color="var(--accent-text)" />
					)}
					{leads && <Icon name="chevronRight" size={18} />}
				</span>
			)}
		</>
	);
	const className = classNames(
		styles.row,
		selected && styles.selected,
		danger && styles.danger,
	);
	// Without an action the row takes no focus and is not announced as a button.
	if (!onClick) return <div className={className}>{content}</div>;
	return (
		<button
			type="button"
			className={className}
			aria-current={selected || undefined}
			disabled={disabled}
			onClick={onClick}
		>
			{content}
		</button>
	);
}
