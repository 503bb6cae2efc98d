/*
 * Draws a button whose label, colours, radius and type come from the document, with an optional
 * pulse around it. The builder gathers the look into one style object, to which the component adds
 * the play state and the length of a wave.
 */
import type { CSSProperties } from "react";
import type { WidgetBuilder } from "../../runtime/RemoteWidget.tsx";
import { colorOf } from "../colorOf.ts";
import styles from "./GradientButton.module.css";
import { firstColor, gradientOf } from "./gradientOf.ts";
import { rem, weightOf } from "./textStyle.ts";
import { playStyle, useIsMoving, useIsStill } from "./useMotion.ts";

interface GradientButtonProps {
	label: string;
	onTap?: () => void;
	style: CSSProperties;
	/** How long a wave takes that leaves it again and again. */
	pulseMs?: number;
}

function GradientButton({ label, onTap, style, pulseMs }: GradientButtonProps) {
	const isStill = useIsStill();
	// These answer different questions: isStill leaves the two pulse spans out altogether, while
	// isMoving only sets the play state of what is drawn.
	const isMoving = useIsMoving();
	return (
		<button
			type="button"
			className={styles.button}
			style={{
				...style,
				...playStyle(isMoving),
				...({ "--pulse": `${pulseMs}ms` } as CSSProperties),
			}}
			onClick={onTap}
		>
			{pulseMs && !isStill && (
				<>
					<span className={styles.swell} />
					<span className={styles.ring} />
				</>
			)}
			{label}
		</button>
	);
}

export const appGradientButton: WidgetBuilder = (given) => {
	// Without a handler the button is still drawn, but a click does nothing. The arrow function
	// below keeps the click event from being passed on as an argument.
	const onTap = given.handler("onTap");
	const style = {
		"--gradient": gradientOf(given),
		"--glow": colorOf(given, "glowColor") ?? firstColor,
		borderRadius: given.number("radius") ?? 100,
		color: colorOf(given, "labelColor") ?? "#0a0a0f",
		fontSize: rem(given.number("labelSize") ?? 16),
		fontWeight: weightOf(given, "labelWeight") ?? 800,
	};
	return (
		<GradientButton
			label={given.text("label") ?? ""}
			onTap={onTap && (() => onTap())}
			style={style}
			pulseMs={
				given.flag("pulse") ? (given.integer("pulseMs") ?? 2400) : undefined
			}
		/>
	);
};
