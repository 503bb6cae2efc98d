import { useEffect } from "react";
import { classNames } from "../components/classNames.ts";
import { useValue } from "../useNotifier.ts";
import { drawings, type IconName, loadAllIcons } from "./drawings.ts";
import styles from "./Icon.module.css";

// These point where the text runs, so they turn round with it.
const directional: ReadonlySet<IconName> = new Set<IconName>([
	"back_arrow",
	"backMenu",
	"backMenu2",
	"chevronLeft",
	"chevronRight",
	"chevronsRight",
	"logOut",
	"signin",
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
	const shapes = useValue(drawings)[name];
	const missing = shapes === undefined;
	useEffect(() => {
		// Without a network the icon's place stays empty, until another one asks.
		if (missing) loadAllIcons().catch(() => {});
	}, [missing]);
	return (
		<svg
			className={classNames(
				styles.icon,
				directional.has(name) && styles.directional,
				className,
			)}
			viewBox="0 0 24 24"
			width={size}
			height={size}
			color={color}
			strokeWidth={strokeFor(size)}
			{...(label
				? { role: "img", "aria-label": label }
				: { "aria-hidden": true })}
			// Our own drawings, never a text from outside.
			// biome-ignore lint/security/noDangerouslySetInnerHtml: see above
			dangerouslySetInnerHTML={{ __html: shapes ?? "" }}
		/>
	);
}

/** A line of 1.5 to 2 pixels on screen, in units of the 24 × 24 box. */
function strokeFor(size: number): number {
	const onScreen = Math.min(2, Math.max(1.5, size / 14));
	return (onScreen * 24) / size;
}
