import { type ReactNode, type RefObject, useEffect, useState } from "react";
import { createPortal } from "react-dom";
import { appStrings } from "../../l10n/appStrings.ts";
import { showSheet } from "../../ui/overlay/dialogs.ts";
import styles from "./ToolGrid.module.css";

interface ToolGridProps {
	/** A finger that moves up on it opens the grid. */
	bar: RefObject<HTMLElement | null>;
	/** What the bar shows. */
	children: ReactNode;
}

/** All that the tool bar offers, at one glance instead of in a row. */
export function ToolGrid({ bar, children }: ToolGridProps) {
	const [sheet, setSheet] = useState<{
		place: HTMLElement | null;
		close: () => void;
	}>();
	useEffect(() => {
		const element = bar.current;
		if (!element) return;
		return onSwipeUp(element, () => {
			void showSheet<void>(
				(close) => (
					<div
						ref={(place) => setSheet(place ? { place, close } : undefined)}
					/>
				),
				{ label: appStrings.toolbar },
			);
		});
	}, [bar]);
	if (!sheet?.place) return null;
	return createPortal(
		<div
			className={styles.grid}
			onClickCapture={({ target }) => {
				if ((target as Element).closest("button")) sheet.close();
			}}
		>
			{children}
		</div>,
		sheet.place,
	);
}

const farPixels = 30;

function onSwipeUp(element: HTMLElement, act: () => void): () => void {
	let from: Touch | undefined;
	const begin = ({ touches }: TouchEvent) => {
		// Beside the picture, the bar is a column that scrolls up and down itself.
		const isColumn = element.clientHeight > element.clientWidth;
		from = touches.length === 1 && !isColumn ? touches[0] : undefined;
	};
	const move = ({ touches }: TouchEvent) => {
		const touch = touches[0];
		if (!from || !touch) return;
		const up = from.clientY - touch.clientY;
		const across = Math.abs(touch.clientX - from.clientX);
		if (across > farPixels) from = undefined;
		if (up < farPixels || across > up / 2) return;
		from = undefined;
		act();
	};
	element.addEventListener("touchstart", begin, { passive: true });
	element.addEventListener("touchmove", move, { passive: true });
	return () => {
		element.removeEventListener("touchstart", begin);
		element.removeEventListener("touchmove", move);
	};
}
