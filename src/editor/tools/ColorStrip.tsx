import type { ReactNode } from "react";
import { appStrings } from "../../l10n/appStrings.ts";
import { Strip } from "../../ui/components/Strip.tsx";
import styles from "./ColorStrip.module.css";

/** White, the colours around the circle, browns and greys, black. */
const colors = [
	"#ffffff",
	"#f44336",
	"#e91e63",
	"#9c27b0",
	"#673ab7",
	"#3f51b5",
	"#2196f3",
	"#03a9f4",
	"#00bcd4",
	"#009688",
	"#4caf50",
	"#8bc34a",
	"#cddc39",
	"#ffeb3b",
	"#ffc107",
	"#ff9800",
	"#ff5722",
	"#795548",
	"#9e9e9e",
	"#607d8b",
	"#000000",
];

interface ColorStripProps {
	label: string;
	chosen: string | undefined;
	onChoose: (color: string) => void;
	/** Other choices, before the colours. */
	children?: ReactNode;
}

/** A row of plain colours to choose from. */
export function ColorStrip({
	label,
	chosen,
	onChoose,
	children,
}: ColorStripProps) {
	const names = appStrings.colorNames.split(", ");
	return (
		<Strip label={label} selected={chosen} className={styles.colors}>
			{children}
			{colors.map((color, at) => (
				<button
					key={color}
					type="button"
					className={styles.color}
					style={{ background: color }}
					aria-label={names[at]}
					aria-pressed={color === chosen}
					onClick={() => onChoose(color)}
				/>
			))}
		</Strip>
	);
}
