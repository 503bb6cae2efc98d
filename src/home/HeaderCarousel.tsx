import { useEffect, useLayoutEffect, useRef, useState } from "react";
import { appStrings } from "../l10n/appStrings.ts";
import { MediaView } from "../media/view/MediaView.tsx";
import { isAgentModeActive } from "../platform/log/agentMode.ts";
import { useReducedMotion } from "../ui/motion/useReducedMotion.ts";
import { useIsUncovered } from "../ui/overlay/useLayer.ts";
import { headerFilms } from "./demoFilms.ts";
import styles from "./HeaderCarousel.module.css";
import { tryTool } from "./picker/tryTool.ts";

const secondsPerPage = 10;
const count = headerFilms.length;
/** So many places lie on either side of the first page: nobody comes to their end. */
const firstPlace = 1000 * count;

/** The place nearest to the one in sight at which a page may stand. */
function placeOf(page: number, shown: number): number {
	const way = (((page - shown) % count) + count) % count;
	return shown + (way > count / 2 ? way - count : way);
}

/** What Klipora makes, one film a page; it turns by itself and under the finger, for ever both ways. */
export function HeaderCarousel() {
	const pages = useRef<HTMLDivElement>(null);
	const [shown, setShown] = useState(firstPlace);
	const [isHeld, setHeld] = useState(false);
	const isUncovered = useIsUncovered();
	const isStill = useReducedMotion();

	// A turned phone has pages of another width.
	const place = useRef(shown);
	place.current = shown;
	useLayoutEffect(() => {
		const { current } = pages;
		if (!current) return;
		const observer = new ResizeObserver(() => turnTo(current, place.current));
		turnTo(current, place.current);
		observer.observe(current);
		return () => observer.disconnect();
	}, []);

	useEffect(() => {
		// Whoever compares pictures of screens finds the page that they have left.
		if (!isUncovered || isStill || isHeld || isAgentModeActive()) return;
		const timer = setTimeout(() => {
			if (pages.current) turnTo(pages.current, shown + 1, "smooth");
		}, secondsPerPage * 1000);
		return () => clearTimeout(timer);
	}, [shown, isUncovered, isStill, isHeld]);

	const letGo = () => setHeld(false);
	return (
		<div className={styles.carousel}>
			<div
				ref={pages}
				className={styles.pages}
				onScroll={({ currentTarget }) =>
					setShown(
						Math.round(
							Math.abs(currentTarget.scrollLeft) / widthOf(currentTarget),
						),
					)
				}
				// Pointers are taken away from who scrolls; touches last as long as the finger lies there.
				onTouchStart={() => setHeld(true)}
				onTouchEnd={letGo}
				onTouchCancel={letGo}
			>
				{headerFilms.map(({ path, about, tool }, page) => (
					<button
						key={path}
						type="button"
						className={styles.page}
						style={{ insetInlineStart: `${placeOf(page, shown) * 100}%` }}
						aria-label={`${appStrings.tryNow}: ${appStrings[about]}`}
						onClick={() => tryTool(tool)}
					>
						<MediaView path={path} video={{ paused: isStill }} />
						<span className={styles.try}>{appStrings.tryNow}</span>
					</button>
				))}
			</div>
			<div className={styles.dots}>
				{headerFilms.map(({ path }, at) => (
					<span key={path} data-shown={at === shown % count || undefined} />
				))}
			</div>
		</div>
	);
}

/** To the fraction of a pixel: over a thousand pages, they add up. */
const widthOf = (pages: HTMLElement) => pages.getBoundingClientRect().width;

function turnTo(
	pages: HTMLElement,
	place: number,
	behavior: ScrollBehavior = "instant",
): void {
	const way = getComputedStyle(pages).direction === "rtl" ? -1 : 1;
	pages.scrollTo({ left: way * place * widthOf(pages), behavior });
}
