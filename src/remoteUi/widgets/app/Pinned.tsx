import { type ReactNode, use, useEffect, useRef } from "react";
import { FlowPageScope } from "../../flow/flowPage.ts";
import type { WidgetBuilder } from "../../runtime/RemoteWidget.tsx";
import { requiredChildOf } from "./children.tsx";
import styles from "./Reveal.module.css";

interface PinnedProps {
	/** While its page is swiped towards the one before it. */
	toPrevious: boolean;
	toNext: boolean;
	children: ReactNode;
}

/** Keeps its place on the screen while its page moves away, up to half of the way. */
function Pinned({ toPrevious, toNext, children }: PinnedProps) {
	const view = useRef<HTMLDivElement>(null);
	const page = use(FlowPageScope);
	useEffect(() => {
		const pager = page?.pager.current;
		const style = view.current?.style;
		if (!pager || !style) return;
		const follow = () => {
			const { scrollLeft, clientWidth } = pager;
			// Pages follow to the left where people read from the right.
			const side = getComputedStyle(pager).direction === "rtl" ? -1 : 1;
			const away = scrollLeft - side * page.index * clientWidth;
			const isPinned = side * away > 0 ? toNext : away !== 0 && toPrevious;
			view.current?.toggleAttribute("data-pinned", isPinned);
			style.translate = isPinned ? `${away}px` : "";
			style.visibility =
				isPinned && Math.abs(away) >= clientWidth / 2 ? "hidden" : "";
		};
		follow();
		pager.addEventListener("scroll", follow, { passive: true });
		return () => pager.removeEventListener("scroll", follow);
	}, [page, toPrevious, toNext]);
	return (
		<div ref={view} className={styles.around}>
			{children}
		</div>
	);
}

export const appPinned: WidgetBuilder = (given) => (
	<Pinned
		toPrevious={given.flag("pinPrev") ?? false}
		toNext={given.flag("pinNext") ?? false}
	>
		{requiredChildOf(given, "AppPinned")}
	</Pinned>
);
