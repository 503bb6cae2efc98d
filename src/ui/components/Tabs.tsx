import { useEffect, useRef } from "react";
import type { IconName } from "../icons/drawings.ts";
import { Icon } from "../icons/Icon.tsx";
import { scrollToMiddle } from "../scrollToMiddle.ts";
import { classNames } from "./classNames.ts";
import styles from "./Tabs.module.css";

interface TabsProps<Id extends string> {
	/** What the tabs choose between, for screen readers. */
	label: string;
	tabs: readonly { id: Id; label: string; icon?: IconName }[];
	selected: Id;
	onSelect: (id: Id) => void;
	/** A few choices that share the width; otherwise the row scrolls. */
	segmented?: boolean;
}

/** A row of choices of which one holds; arrow keys move between them. */
export function Tabs<Id extends string>({
	label,
	tabs,
	selected,
	onSelect,
	segmented,
}: TabsProps<Id>) {
	const row = useRef<HTMLDivElement>(null);
	// biome-ignore lint/correctness/useExhaustiveDependencies: scrolls to each new choice
	useEffect(() => {
		const tab = row.current?.querySelector<HTMLElement>("[aria-selected=true]");
		if (row.current && tab) scrollToMiddle(row.current, tab);
	}, [selected]);

	const move = (steps: number) => {
		const index = tabs.findIndex(({ id }) => id === selected) + steps;
		const next = tabs[(index + tabs.length) % tabs.length];
		if (!next) return;
		onSelect(next.id);
		row.current?.querySelector<HTMLElement>(`[data-id="${next.id}"]`)?.focus();
	};

	return (
		<div
			ref={row}
			role="tablist"
			aria-label={label}
			className={classNames(styles.tabs, segmented && styles.segmented)}
		>
			{tabs.map((tab) => (
				<button
					key={tab.id}
					type="button"
					role="tab"
					data-id={tab.id}
					className={styles.tab}
					aria-selected={tab.id === selected}
					tabIndex={tab.id === selected ? 0 : -1}
					onClick={() => onSelect(tab.id)}
					onKeyDown={(event) => {
						const rtl = getComputedStyle(event.currentTarget).direction;
						const ahead = rtl === "rtl" ? "ArrowLeft" : "ArrowRight";
						if (event.key === "ArrowLeft" || event.key === "ArrowRight")
							move(event.key === ahead ? 1 : -1);
					}}
				>
					{tab.icon && <Icon name={tab.icon} size={20} />}
					{tab.label}
				</button>
			))}
		</div>
	);
}
