/*
 * Draws the common frame of the sign-in steps, with buttons to go back or close only where a
 * handler is given, and moves the focus to the heading when a step appears.
 */
import { type ComponentProps, type ReactNode, useEffect, useRef } from "react";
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
	const page = useRef<HTMLElement>(null);
	// The step before has taken the focus with it: whoever can't see hears what comes next.
	useEffect(() => {
		const heading = page.current?.querySelector("h1");
		// A field of the step that already has the focus keeps it.
		if (!heading || page.current?.contains(document.activeElement)) return;
		// A heading can't take the focus without this; -1 keeps it out of the Tab order.
		heading.tabIndex = -1;
		heading.focus({ preventScroll: true });
	}, []);
	return (
		<main ref={page} className={styles.page}>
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

/**
 * The props come last, so a caller can make it a submit button, but a className given here
 * replaces the style.
 */
export function MainButton(props: ComponentProps<"button">) {
	return <button type="button" className={styles.main} {...props} />;
}
