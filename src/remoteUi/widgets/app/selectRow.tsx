/*
 * Builds a button around a required child, with its height and border colour handed to the
 * stylesheet as variables.
 */
import type { CSSProperties } from "react";
import type { WidgetBuilder } from "../../runtime/RemoteWidget.tsx";
import { colorOf } from "../colorOf.ts";
import { requiredChildOf } from "./children.tsx";
import styles from "./select.module.css";

export const appSelectRow: WidgetBuilder = (given) => {
	// It may be missing; a tap then does nothing.
	const onTap = given.handler("onTap");
	// CSSProperties knows no custom properties, hence the cast.
	const style = {
		"--height": `${given.number("height") ?? 68}px`,
		"--border": colorOf(given, "borderColor"),
		borderRadius: given.number("radius") ?? 18,
		background: colorOf(given, "background") ?? "#1a1212",
	} as CSSProperties;
	return (
		<button
			type="button"
			className={styles.row}
			style={style}
			onClick={() => onTap?.()}
		>
			{requiredChildOf(given, "AppSelectRow")}
		</button>
	);
};
