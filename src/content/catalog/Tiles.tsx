import {
	type ReactNode,
	type RefObject,
	useEffect,
	useLayoutEffect,
	useRef,
} from "react";
import { classNames } from "../../ui/components/classNames.ts";
import stripStyles from "../../ui/components/Strip.module.css";
import { scrollToMiddle } from "../../ui/scrollToMiddle.ts";
import { moveFocus } from "./moveFocus.ts";
import styles from "./Tiles.module.css";

interface TilesProps {
	ref?: RefObject<HTMLDivElement | null>;
	/** What they have in common, for screen readers. */
	label: string;
	/** Moves the chosen one into sight when this changes. */
	chosen: unknown;
	layout: "row" | "grid";
	onScroll?: () => void;
	/** A finger or a wheel begins to scroll. */
	onTakeOver?: () => void;
	children: ReactNode;
}

/** So long after the last step, nobody scrolls any more. */
const restMs = 150;

/** Tiles of which one may be chosen: one stop for the Tab key, then arrow keys lead on. */
export function Tiles({
	ref,
	label,
	chosen,
	layout,
	onScroll,
	onTakeOver,
	children,
}: TilesProps) {
	const own = useRef<HTMLDivElement>(null);
	const list = ref ?? own;
	const tiles = () => [
		...(list.current?.querySelectorAll<HTMLElement>("button") ?? []),
	];
	const setStop = () => {
		const all = tiles();
		const stop =
			all.find((tile) => tile === document.activeElement) ??
			all.find((tile) => tile.ariaPressed === "true") ??
			all[0];
		for (const tile of all) tile.tabIndex = tile === stop ? 0 : -1;
	};
	useLayoutEffect(setStop);
	const resting = useRef(0);
	useEffect(() => () => clearTimeout(resting.current), []);
	const rest = () => {
		clearTimeout(resting.current);
		resting.current = window.setTimeout(
			() => list.current?.removeAttribute("data-scrolled"),
			restMs,
		);
	};
	const wasShown = useRef(false);
	// biome-ignore lint/correctness/useExhaustiveDependencies: follows each new choice
	useLayoutEffect(() => {
		const tile = tiles().find((tile) => tile.ariaPressed === "true");
		if (!list.current || !tile) return;
		// At first it stands there; later the row moves to it.
		if (wasShown.current && layout === "row")
			scrollToMiddle(list.current, tile);
		else tile.scrollIntoView({ block: "nearest", inline: "center" });
		wasShown.current = true;
	}, [chosen, layout]);
	return (
		<div
			ref={list}
			role="toolbar"
			aria-label={label}
			className={classNames(
				layout === "row" && stripStyles.strip,
				styles[layout],
			)}
			onFocus={setStop}
			onScroll={() => {
				list.current?.setAttribute("data-scrolled", "");
				rest();
				onScroll?.();
			}}
			onPointerDown={onTakeOver}
			onWheel={onTakeOver}
			onKeyDown={(event) => {
				if (!moveFocus(tiles(), event.key)) return;
				event.preventDefault();
				event.stopPropagation();
			}}
		>
			{children}
		</div>
	);
}
