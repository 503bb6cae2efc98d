import {
	type ReactNode,
	type RefObject,
	useCallback,
	useEffect,
	useState,
} from "react";
import { createPortal } from "react-dom";
import { appStrings } from "../../l10n/appStrings.ts";
import { showSheet } from "../../ui/overlay/dialogs.ts";
import styles from "./ToolGrid.module.css";
import { useToolGridTip } from "./useToolGridTip.ts";

interface ToolGridProps {
	/** A finger that moves up on it opens the grid. */
	bar: RefObject<HTMLElement | null>;
	/** What the bar shows. */
	children: ReactNode;
}

/** All that the tool bar offers, at one glance instead of in a row; a handle tells of it. */
export function ToolGrid({ bar, children }: ToolGridProps) {
	const [sheet, setSheet] = useState<{
		place: HTMLElement | null;
		close: () => void;
	}>();
	const tip = useToolGridTip();
	const open = useCallback(() => {
		tip.end();
		void showSheet<void>(
			(close) => (
				<div ref={(place) => setSheet(place ? { place, close } : undefined)} />
			),
			{ label: appStrings.allTools },
		);
	}, [tip]);
	useEffect(() => {
		const element = bar.current;
		if (!element) return;
		return onSwipe(element, { up: open, across: tip.begin });
	}, [bar, open, tip]);
	return (
		<>
			<button
				type="button"
				className={styles.handle}
				aria-label={appStrings.allTools}
				onClick={open}
			/>
			{tip.isShown && (
				<p className={styles.tip} role="status">
					{appStrings.swipeUpForTools}
				</p>
			)}
			{sheet?.place &&
				createPortal(
					<div
						className={styles.grid}
						onClickCapture={({ target }) => {
							if ((target as Element).closest("button")) sheet.close();
						}}
					>
						{children}
					</div>,
					sheet.place,
				)}
		</>
	);
}

const farPixels = 30;

interface Swipes {
	up: () => void;
	/** Somebody looks for a tool in the row. */
	across: () => void;
}

function onSwipe(element: HTMLElement, { up, across }: Swipes): () => void {
	let from: Touch | undefined;
	const begin = ({ touches }: TouchEvent) => {
		// Beside the picture, the bar is a column that scrolls up and down itself.
		const isColumn = element.clientHeight > element.clientWidth;
		from = touches.length === 1 && !isColumn ? touches[0] : undefined;
	};
	const move = ({ touches }: TouchEvent) => {
		const touch = touches[0];
		if (!from || !touch) return;
		const upwards = from.clientY - touch.clientY;
		const sideways = Math.abs(touch.clientX - from.clientX);
		if (sideways > farPixels) {
			from = undefined;
			across();
		} else if (upwards >= farPixels && sideways <= upwards / 2) {
			from = undefined;
			up();
		}
	};
	element.addEventListener("touchstart", begin, { passive: true });
	element.addEventListener("touchmove", move, { passive: true });
	return () => {
		element.removeEventListener("touchstart", begin);
		element.removeEventListener("touchmove", move);
	};
}
