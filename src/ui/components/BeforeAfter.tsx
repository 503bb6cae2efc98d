/*
 * Shows two views of the same thing, split by a line that pointer or keyboard can move. Pointer
 * events and the hidden range input both end in one function, which writes the share to a CSS
 * variable and marks the view as held. The share lives in a ref, so moving the line renders
 * nothing again. With a sweep, letting go turns the share back into a time, from which the sweep
 * goes on.
 */
import {
	type CSSProperties,
	type PointerEvent,
	type ReactNode,
	useRef,
} from "react";
import { appStrings } from "../../l10n/appStrings.ts";
import { Icon } from "../icons/Icon.tsx";
import styles from "./BeforeAfter.module.css";
import { classNames } from "./classNames.ts";
import { sweepMsAt } from "./sweep.ts";

interface BeforeAfterProps {
	before: ReactNode;
	after: ReactNode;
	/** The line goes back and forth by itself while nobody holds it. */
	sweep?: {
		/** There and back. */
		periodMs: number;
		/** So much of it is over at first. */
		beginMs?: number;
	};
	/** Fingers pass through. */
	isFixed?: boolean;
}

/** Two pictures of one size, the first up to a line that follows the finger. */
export function BeforeAfter({
	before,
	after,
	sweep,
	isFixed,
}: BeforeAfterProps) {
	const view = useRef<HTMLDivElement>(null);
	const split = useRef(0.5);
	// Keeps the share within 0 to 1, or 0.05 to 0.95 with a sweep: a finger at the very edge then
	// gives 0.05, not 0.
	const hold = (share: number) => {
		const [least, most] = sweep ? [0.05, 0.95] : [0, 1];
		split.current = Math.min(most, Math.max(least, share));
		view.current?.style.setProperty("--split", `${split.current}`);
		if (view.current) view.current.dataset.held = "";
	};
	// Does nothing without a sweep or when nothing was held, so a pointer that merely leaves
	// doesn't restart it. The new begin is written before the held mark goes.
	const letGo = () => {
		if (!sweep || view.current?.dataset.held === undefined) return;
		const beginMs = sweepMsAt(split.current, sweep.periodMs);
		view.current.style.setProperty("--begin", `${-beginMs}ms`);
		delete view.current.dataset.held;
	};
	// A mouse that hovers has no button down and is ignored. 150 pixels into a view 200 wide gives
	// 0.75.
	const follow = ({ currentTarget, clientX, buttons }: PointerEvent) => {
		if (!buttons) return;
		const { left, width } = currentTarget.getBoundingClientRect();
		hold((clientX - left) / width);
	};
	const movable = !isFixed && {
		onPointerDown: follow,
		onPointerMove: follow,
		onPointerUp: letGo,
		onPointerCancel: letGo,
		onPointerLeave: letGo,
	};
	// A period of 3000 gives halves of 1500ms; the half never falls below 1ms. The begin is
	// negative because that much is already over.
	const sweeping = sweep && {
		"--half": `${Math.max(sweep.periodMs / 2, 1)}ms`,
		"--begin": `${-(sweep.beginMs ?? 0)}ms`,
	};
	return (
		<div
			ref={view}
			className={classNames(
				styles.view,
				sweep && styles.sweeping,
				!isFixed && styles.movable,
			)}
			style={sweeping as CSSProperties}
			{...movable}
		>
			{after}
			<div className={styles.before}>
				<div>{before}</div>
			</div>
			<div className={styles.line}>
				<span>
					<Icon name="stretchLinearHor" size={16} />
				</span>
			</div>
			{!isFixed && (
				<input
					type="range"
					className={styles.slider}
					aria-label={appStrings.swipeToCompare}
					min={0}
					max={1}
					step={0.05}
					defaultValue={0.5}
					onInput={({ currentTarget }) => hold(Number(currentTarget.value))}
					onBlur={letGo}
				/>
			)}
		</div>
	);
}
