import { useLayoutEffect, useRef } from "react";
import styles from "./AutoFitText.module.css";
import { classNames } from "./classNames.ts";

interface AutoFitTextProps {
	children: string;
	/**
	 * What happens to a text that is too long: cut with an ellipsis, scrolled
	 * sideways, or set smaller until it fits.
	 */
	mode?: "clip" | "slide" | "fit";
	lines?: number;
	/** Gives the font and its largest size. */
	className?: string;
}

export function AutoFitText({
	children,
	mode = "clip",
	lines = 1,
	className,
}: AutoFitTextProps) {
	const box = useRef<HTMLSpanElement>(null);
	// biome-ignore lint/correctness/useExhaustiveDependencies: another text is measured again
	useLayoutEffect(() => {
		const element = box.current;
		if (!element || mode === "clip") return;
		const arrange = mode === "fit" ? shrink : slide;
		let undo = arrange(element);
		let width = element.clientWidth;
		const again = () => {
			undo?.();
			undo = arrange(element);
			width = element.clientWidth;
		};
		const observer = new ResizeObserver(() => {
			if (element.clientWidth !== width) again();
		});
		observer.observe(element);
		// Letters of a font that was still on its way have other widths.
		document.fonts.addEventListener("loadingdone", again);
		return () => {
			observer.disconnect();
			document.fonts.removeEventListener("loadingdone", again);
			undo?.();
		};
	}, [mode, lines, className, children]);

	return (
		<span
			// Another text is another element: arranging changes what is inside.
			key={children}
			ref={box}
			className={classNames(
				lines === 1 ? styles.line : styles.text,
				mode === "fit" && styles.fit,
				className,
			)}
			style={{ "--lines": lines } as React.CSSProperties}
		>
			{children}
		</span>
	);
}

function overflows(element: HTMLElement): boolean {
	return (
		element.scrollWidth > element.clientWidth ||
		element.scrollHeight > element.clientHeight + 1
	);
}

function shrink(element: HTMLElement): () => void {
	element.style.fontSize = "";
	let size = Number.parseFloat(getComputedStyle(element).fontSize);
	while (overflows(element) && size > 1) {
		// A line gets near its size at once, then feels its way.
		const ratio = element.clientWidth / element.scrollWidth;
		size = Math.min(size - 0.5, Math.ceil(size * ratio * 2) / 2);
		element.style.fontSize = `${size}px`;
	}
	// Widths are measured in whole pixels: a fraction over is no reason to cut.
	element.style.textOverflow = "clip";
	return () => {
		element.style.fontSize = "";
		element.style.textOverflow = "";
	};
}

const pixelsPerSecond = 40;
const pauseSeconds = 1;

function slide(element: HTMLElement): (() => void) | undefined {
	const still = matchMedia("(prefers-reduced-motion: reduce)").matches;
	if (still || !overflows(element)) return undefined;
	const text = element.textContent ?? "";
	const track = document.createElement("span");
	track.className = styles.slider as string;
	const copies = [text, text].map((content) => {
		const copy = document.createElement("span");
		copy.textContent = content;
		return copy;
	});
	copies[1]?.setAttribute("aria-hidden", "true");
	track.append(...copies);
	const original = [...element.childNodes];
	element.replaceChildren(track);

	const way = (copies[0]?.offsetWidth ?? 0) + 10;
	const rtl = getComputedStyle(element).direction === "rtl";
	const end = `translateX(${rtl ? way : -way}px)`;
	const moving = way / pixelsPerSecond;
	const animation = track.animate(
		[
			{ transform: "none" },
			{ transform: end, offset: moving / (moving + pauseSeconds) },
			{ transform: end },
		],
		{ duration: (moving + pauseSeconds) * 1000, iterations: Infinity },
	);
	return () => {
		animation.cancel();
		element.replaceChildren(...original);
	};
}
