import { useEffect, useRef, useState } from "react";
import { appStrings } from "../l10n/appStrings.ts";
import { MediaView } from "../media/view/MediaView.tsx";
import { useReducedMotion } from "../ui/motion/useReducedMotion.ts";
import { useIsUncovered } from "../ui/overlay/useLayer.ts";
import { headerFilms } from "./demoFilms.ts";
import styles from "./HeaderCarousel.module.css";
import { editPickedMedia } from "./picker/editPickedMedia.ts";

const secondsPerPage = 10;

/** What Klipora makes, one film a page; it turns by itself and under the finger. */
export function HeaderCarousel() {
	const pages = useRef<HTMLDivElement>(null);
	const [shown, setShown] = useState(0);
	const isUncovered = useIsUncovered();
	const isStill = useReducedMotion();

	useEffect(() => {
		if (!isUncovered || isStill) return;
		const timer = setTimeout(() => {
			const next = pages.current?.children[(shown + 1) % headerFilms.length];
			// Counts from the first page, also where pages follow to the left.
			if (next instanceof HTMLElement)
				pages.current?.scrollTo({ left: next.offsetLeft, behavior: "smooth" });
		}, secondsPerPage * 1000);
		return () => clearTimeout(timer);
	}, [shown, isUncovered, isStill]);

	return (
		<div className={styles.carousel}>
			<div
				ref={pages}
				className={styles.pages}
				onScroll={({ currentTarget: { scrollLeft, clientWidth } }) =>
					setShown(Math.round(Math.abs(scrollLeft) / clientWidth))
				}
			>
				{headerFilms.map(({ path, about, tool }) => (
					<button
						key={path}
						type="button"
						className={styles.page}
						aria-label={`${appStrings.tryNow}: ${appStrings[about]}`}
						onClick={() => editPickedMedia(tool)}
					>
						<MediaView path={path} video={{ paused: isStill }} />
						<span className={styles.try}>{appStrings.tryNow}</span>
					</button>
				))}
			</div>
			<div className={styles.dots}>
				{headerFilms.map(({ path }, at) => (
					<span key={path} data-shown={at === shown || undefined} />
				))}
			</div>
		</div>
	);
}
