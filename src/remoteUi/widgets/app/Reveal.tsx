/*
 * Wraps a child in one of two effects: Reveal lets it appear, once or endlessly, and Collapse
 * gives it a share of room that can be taken away. Both pass their numbers to the stylesheet as
 * custom properties and heed the wish for no motion.
 */
import type { CSSProperties, ReactNode } from "react";
import { classNames } from "../../../ui/components/classNames.ts";
import type { WidgetBuilder } from "../../runtime/RemoteWidget.tsx";
import { requiredChildOf } from "./children.tsx";
import styles from "./Reveal.module.css";
import { durationOf } from "./records.ts";
import { playStyle, useIsMoving, useIsStill } from "./useMotion.ts";

interface RevealProps {
	type: string | undefined;
	/** In and out, without end. */
	isEndless: boolean;
	delayMs: number;
	durationMs: number;
	children: ReactNode;
}

/** Its content comes when its page is looked at. */
function Reveal({
	type,
	isEndless,
	delayMs,
	durationMs,
	children,
}: RevealProps) {
	const isMoving = useIsMoving();
	// Without motion the content is simply there. The other hook is called above this return, so
	// that both run in each render.
	if (useIsStill()) return <div className={styles.around}>{children}</div>;
	// An endless animation starts without the delay, whatever the document says.
	const style = {
		"--duration": `${durationMs}ms`,
		"--delay": `${isEndless ? 0 : delayMs}ms`,
	};
	// Only two names choose a class of their own; an unknown or absent type fades.
	return (
		<div
			className={classNames(
				styles.reveal,
				isEndless && styles.again,
				type === "slideUp" || type === "scale" ? styles[type] : styles.fade,
			)}
			style={{ ...(style as CSSProperties), ...playStyle(isMoving) }}
		>
			{children}
		</div>
	);
}

export const appReveal: WidgetBuilder = (given) => (
	<Reveal
		type={given.text("type")}
		isEndless={given.flag("loop") ?? true}
		delayMs={durationOf(given, "delayMs", 0)}
		durationMs={durationOf(given, "durationMs", 1400)}
	>
		{requiredChildOf(given, "AppReveal")}
	</Reveal>
);

interface CollapseProps {
	isVisible: boolean;
	flex: number;
	durationMs: number;
	children: ReactNode;
}

function Collapse({ isVisible, flex, durationMs, children }: CollapseProps) {
	const style = {
		"--flex": flex,
		"--duration": `${useIsStill() ? 0 : durationMs}ms`,
	};
	// The children stay mounted while they are not visible and so keep their state; inert takes
	// them out of reach of focus and taps.
	return (
		<div
			className={styles.collapse}
			style={style as CSSProperties}
			inert={!isVisible}
		>
			{children}
		</div>
	);
}

export const appCollapse: WidgetBuilder = (given) => (
	<Collapse
		isVisible={given.flag("visible") ?? true}
		flex={Math.max(given.integer("flex") ?? 1000, 1)}
		durationMs={durationOf(given, "durationMs", 400)}
	>
		{requiredChildOf(given, "AppCollapse")}
	</Collapse>
);
