import { useLayoutEffect, useRef } from "react";
import { classNames } from "../../../ui/components/classNames.ts";
import styles from "./GuideLines.module.css";
import type { Guide, PreviewStage } from "./previewStage.ts";

interface GuideLinesProps {
	stage: PreviewStage;
	/** Those of a centred clip span the whole preview, the others the canvas. */
	across: "canvas" | "preview";
}

/** What the thing under the finger is aligned with. */
export function GuideLines({ stage, across }: GuideLinesProps) {
	const lines = useRef<HTMLDivElement>(null);
	useLayoutEffect(() => {
		const shown = new Map<string, HTMLElement>();
		// Straight on the page: they come and go while the finger moves.
		return stage.guides.listen(() => {
			const guides = stage.guides.value.filter(
				({ kind }) => (kind === "clipCenter") === (across === "preview"),
			);
			const wanted = new Map(guides.map((guide) => [keyOf(guide), guide]));
			for (const [key, line] of shown)
				if (!wanted.has(key)) {
					line.remove();
					shown.delete(key);
				}
			for (const [key, guide] of wanted)
				if (!shown.has(key)) {
					const line = lineOf(guide);
					shown.set(key, line);
					lines.current?.append(line);
				}
		});
	}, [stage, across]);
	return <div ref={lines} className={styles.lines} />;
}

const keyOf = ({ kind, axis, position, ofCanvas }: Guide) =>
	`${kind} ${axis} ${position} ${ofCanvas}`;

function lineOf({ kind, axis, position, ofCanvas }: Guide): HTMLElement {
	const line = document.createElement("div");
	line.className = classNames(
		styles.line,
		styles[axis],
		styles[kind],
		!ofCanvas && styles.ofOverlay,
	);
	line.style[axis === "vertical" ? "left" : "top"] = `${position * 100}%`;
	return line;
}
