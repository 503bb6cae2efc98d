import "./startIcons.ts";
import type { CSSProperties } from "react";
import { useNotifier } from "../useNotifier.ts";
import { drawingOf, drawingsArrived } from "./drawings.ts";
import styles from "./Icon.module.css";
import type { IconName } from "./iconName.ts";

// These point where the text runs, so they turn round with it.
const directional: ReadonlySet<IconName> = new Set<IconName>([
	"back",
	"forward",
	"back_arrow",
]);

interface IconProps {
	name: IconName;
	/** Width and height in pixels; 24 when absent. */
	size?: number;
	color?: string;
	/** What a screen reader says; without it, the icon is decoration. */
	label?: string;
	className?: string;
}

export function Icon({ name, size = 24, color, label, className }: IconProps) {
	useNotifier(drawingsArrived);
	const style = {
		"--icon-size": `${size}px`,
		"--icon-stroke": strokeFor(size),
		color,
	} as CSSProperties;
	const classes = [
		styles.icon,
		directional.has(name) && styles.directional,
		className,
	];
	return (
		<span
			className={classes.filter(Boolean).join(" ")}
			style={style}
			{...(label
				? { role: "img", "aria-label": label }
				: { "aria-hidden": true })}
			// Our own files, never a text from outside.
			// biome-ignore lint/security/noDangerouslySetInnerHtml: see above
			dangerouslySetInnerHTML={{ __html: drawingOf(name) ?? "" }}
		/>
	);
}

/** A line of 1.5 to 2 pixels on screen, in units of the 24 × 24 box. */
function strokeFor(size: number): number {
	const onScreen = Math.min(2, Math.max(1.5, size / 14));
	return (onScreen * 24) / size;
}
