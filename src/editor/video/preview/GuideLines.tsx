import { classNames } from "../../../ui/components/classNames.ts";
import { useValue } from "../../../ui/useNotifier.ts";
import styles from "./GuideLines.module.css";
import type { PreviewStage } from "./previewStage.ts";

interface GuideLinesProps {
	stage: PreviewStage;
	/** Those of a centred clip span the whole preview, the others the canvas. */
	across: "canvas" | "preview";
}

/** What the thing under the finger is aligned with. */
export function GuideLines({ stage, across }: GuideLinesProps) {
	return useValue(stage.guides)
		.filter(({ kind }) => (kind === "clipCenter") === (across === "preview"))
		.map(({ kind, axis, position, ofCanvas }) => (
			<div
				key={`${axis} ${position} ${ofCanvas}`}
				className={classNames(
					styles.line,
					styles[axis],
					styles[kind],
					!ofCanvas && styles.ofOverlay,
				)}
				style={{ [axis === "vertical" ? "left" : "top"]: `${position * 100}%` }}
			/>
		));
}
