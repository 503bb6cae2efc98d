/*
 * Shows a list of rows of which one can be chosen. A tap arms its row, which changes its look and
 * locks the list, and after a short beat the place is reported through onSelect. Coming back to
 * the page disarms the row and unlocks the list.
 */
import { type CSSProperties, useEffect, useRef, useState } from "react";
import { isAgentModeActive } from "../../../platform/log/agentMode.ts";
import { useIsCurrentFlowPage } from "../../flow/flowPage.ts";
import type { WidgetBuilder } from "../../runtime/RemoteWidget.tsx";
import { colorOf } from "../colorOf.ts";
import { firstColor } from "./gradientOf.ts";
import { durationOf, recordsOf, textIn } from "./records.ts";
import styles from "./select.module.css";
import { rem, weightOf } from "./textStyle.ts";

interface SelectListProps {
	items: { emoji: string; label: string }[];
	onSelect: (index: number) => void;
	/** So long the choice is seen before anything comes of it. */
	beatMs: number;
	gap: number;
	background: string;
	armedBackground: string;
	emojiSize: string;
	rowStyle: CSSProperties;
}

/** The first tap decides; whoever comes back to the page may choose again. */
function SelectList({
	items,
	onSelect,
	beatMs,
	gap,
	background,
	armedBackground,
	emojiSize,
	rowStyle,
}: SelectListProps) {
	const [armed, setArmed] = useState<number>();
	// The pending timer's id, in a ref because changing it need not draw anything.
	const beat = useRef(0);
	const isCurrent = useIsCurrentFlowPage();
	const [wasCurrent, setWasCurrent] = useState(isCurrent);
	// State is set during render, so React renders again before the browser paints and the old
	// choice is not seen on return. Leaving the page keeps the row armed.
	if (isCurrent !== wasCurrent) {
		setWasCurrent(isCurrent);
		if (isCurrent) setArmed(undefined);
	}
	// Unmounting during the beat drops the choice; merely turning the page lets the timer run on.
	useEffect(() => () => clearTimeout(beat.current), []);
	const choose = (index: number) => {
		// Compared with undefined because 0 is the first row.
		if (armed !== undefined) return;
		setArmed(index);
		// Automation does not wait. Otherwise setTimeout passes the index on: a tap on row 1 with
		// a beat of 150 calls onSelect(1) after 150 ms.
		if (isAgentModeActive()) onSelect(index);
		else beat.current = window.setTimeout(onSelect, beatMs, index);
	};
	// Stands below the hooks, which must run in each render, even for an empty list.
	if (!items.length) return null;
	return (
		<div className={styles.list} style={{ gap }}>
			{items.map(({ emoji, label }, at) => (
				<button
					// They have no other names than their places.
					// biome-ignore lint/suspicious/noArrayIndexKey: see above
					key={at}
					type="button"
					className={styles.choice}
					aria-pressed={at === armed}
					style={{
						...rowStyle,
						backgroundColor: at === armed ? armedBackground : background,
					}}
					onClick={() => choose(at)}
				>
					<span aria-hidden style={{ fontSize: emojiSize }}>
						{emoji}
					</span>
					<span>{label}</span>
				</button>
			))}
		</div>
	);
}

export const appSelectList: WidgetBuilder = (given) => {
	const onSelect = given.handler("onSelect");
	// Also the default for the armed row, which then differs by no background of its own.
	const background = colorOf(given, "background") ?? "#1a1212";
	// The glow is mixed from this at 55% unless the document names one.
	const accent = colorOf(given, "accent") ?? firstColor;
	const rowStyle = {
		"--height": `${given.number("height") ?? 68}px`,
		"--accent-color": accent,
		"--glow":
			colorOf(given, "glowColor") ??
			`color-mix(in srgb, ${accent} 55%, transparent)`,
		"--border": colorOf(given, "borderColor"),
		borderRadius: given.number("radius") ?? 18,
		color: colorOf(given, "labelColor") ?? "#ffffff",
		fontSize: rem(given.number("labelSize") ?? 17),
		fontWeight: weightOf(given, "labelWeight") ?? 600,
	};
	return (
		<SelectList
			items={recordsOf(given, "items", (at) => ({
				emoji: textIn(given, "items", at, "emoji"),
				label: textIn(given, "items", at, "label"),
			}))}
			onSelect={(index) => onSelect?.({ index })}
			beatMs={durationOf(given, "beatMs", 150)}
			gap={given.number("gap") ?? 13}
			background={background}
			armedBackground={colorOf(given, "armedBackground") ?? background}
			emojiSize={rem(given.number("emojiSize") ?? 22)}
			rowStyle={rowStyle}
		/>
	);
};
