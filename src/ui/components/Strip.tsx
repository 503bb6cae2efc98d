import { type ReactNode, useEffect, useRef } from "react";
import { scrollToMiddle } from "../scrollToMiddle.ts";
import { classNames } from "./classNames.ts";
import styles from "./Strip.module.css";

interface StripProps {
	/** What its items have in common, for screen readers. */
	label: string;
	/** Moves the selected item into the middle when this changes. */
	selected?: unknown;
	children: ReactNode;
	className?: string;
}

/** A row that scrolls sideways: tools, options, filters. */
export function Strip({ label, selected, children, className }: StripProps) {
	const row = useRef<HTMLDivElement>(null);
	// biome-ignore lint/correctness/useExhaustiveDependencies: follows each new choice
	useEffect(() => {
		const item = row.current?.querySelector<HTMLElement>(
			"[aria-pressed=true], [aria-current=true]",
		);
		if (row.current && item) scrollToMiddle(row.current, item);
	}, [selected]);
	return (
		<div
			ref={row}
			role="toolbar"
			aria-label={label}
			className={classNames(styles.strip, className)}
		>
			{children}
		</div>
	);
}
