/*
 * Builds plain and gradient texts, which share their reading of style and alignment. Plain text
 * takes a colour and may be cut after some lines; gradient text has its colours as a background
 * image.
 */
import { classNames } from "../../../ui/components/classNames.ts";
import type { WidgetBuilder } from "../../runtime/RemoteWidget.tsx";
import { colorOf } from "../colorOf.ts";
import { gradientOf } from "./gradientOf.ts";
import { alignOf, textStyleOf } from "./textStyle.ts";
import styles from "./texts.module.css";

export const appText: WidgetBuilder = (given) => {
	const { className, style } = textStyleOf(given);
	// A 0 means no limit, like a missing number: neither the class nor the clamp is set.
	const lines = given.integer("maxLines");
	return (
		<span
			className={classNames(styles.text, !!lines && styles.clamped, className)}
			style={{
				...style,
				color: colorOf(given, "color"),
				textAlign: alignOf(given),
				textDecoration: given.flag("underline") ? "underline" : undefined,
				WebkitLineClamp: lines || undefined,
			}}
		>
			{given.text("text")}
		</span>
	);
};

/**
 * An auto margin takes the free space, so "right" has it on the left. "start" and "justify" have
 * no entry and set no margin.
 */
const margins = { center: "auto", right: "0 0 0 auto", left: "0 auto 0 0" };

export const gradientText: WidgetBuilder = (given) => {
	const { className, style } = textStyleOf(given);
	const align = alignOf(given);
	return (
		<span
			className={classNames(styles.painted, className)}
			style={{
				...style,
				textAlign: align,
				margin: margins[align as keyof typeof margins],
				backgroundImage: gradientOf(given),
			}}
		>
			{given.text("text")}
		</span>
	);
};
