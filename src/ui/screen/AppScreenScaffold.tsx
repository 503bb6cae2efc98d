import { type ReactNode, useEffect, useRef } from "react";
import { classNames } from "../components/classNames.ts";
import styles from "./AppScreenScaffold.module.css";

interface AppScreenScaffoldProps {
	/** A `TopBar`, as a rule. */
	bar: ReactNode;
	children: ReactNode;
	/** The bar of an upright phone leaves while the user reads on, and returns on the way up. */
	hideBarOnScroll?: boolean;
	tintedBar?: boolean;
	/** At most 650 pixels wide, in the middle: for pages of text and settings. */
	narrow?: boolean;
}

function hide(bar: HTMLElement, isHidden: boolean): void {
	bar.classList.toggle(styles.hidden as string, isHidden);
	bar.inert = isHidden;
}

/** The frame of a screen: a bar above content that scrolls. */
export function AppScreenScaffold({
	bar,
	children,
	hideBarOnScroll,
	tintedBar,
	narrow,
}: AppScreenScaffoldProps) {
	const barBox = useRef<HTMLDivElement>(null);
	const lastTop = useRef(0);

	const followScroll = (screen: HTMLElement) => {
		const box = barBox.current;
		// Beyond its ends a page only bounces.
		const end = screen.scrollHeight - screen.clientHeight;
		const top = Math.min(Math.max(0, screen.scrollTop), end);
		const moved = top - lastTop.current;
		if (!box || Math.abs(moved) < 6) return;
		lastTop.current = top;
		const isUpright = screen.clientHeight > screen.clientWidth;
		hide(box, isUpright && moved > 0 && top > box.offsetHeight);
	};
	// A turned phone scrolls nothing, and would stay without its way back.
	useEffect(() => {
		const upright = matchMedia("(orientation: portrait)");
		const turned = () => barBox.current && hide(barBox.current, false);
		upright.addEventListener("change", turned);
		return () => upright.removeEventListener("change", turned);
	}, []);

	return (
		<div
			className={styles.screen}
			onScroll={(event) => {
				// Lists inside the page scroll on their own account.
				if (hideBarOnScroll && event.target === event.currentTarget)
					followScroll(event.currentTarget);
			}}
		>
			<div
				ref={barBox}
				className={classNames(styles.bar, tintedBar && styles.tinted)}
			>
				{bar}
			</div>
			<main className={classNames(styles.content, narrow && styles.narrow)}>
				{children}
			</main>
		</div>
	);
}
