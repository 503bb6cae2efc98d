import { type CSSProperties, useLayoutEffect, useRef, useState } from "react";
import { isOnSide, upright } from "../../../../engine/protocol/standing.ts";
import { PreviewCanvas } from "../../../media/preview/PreviewCanvas.tsx";
import { standingData } from "../../../ui/standing.ts";
import { useValue, useValueOf } from "../../../ui/useNotifier.ts";
import { standingOf } from "../timeline/canvas/clipStanding.ts";
import { useEditorSession } from "../useEditorSession.ts";
import styles from "./EditorPreview.module.css";
import { GuideLines } from "./GuideLines.tsx";
import { OverlayTargets } from "./OverlayTargets.tsx";
import { PictureGestures } from "./pictureGestures.ts";
import { PreviewStage } from "./previewStage.ts";
import { SelectionFrame } from "./SelectionFrame.tsx";

/** The project's picture at the playhead, and everything that fingers do on it. */
export function EditorPreview() {
	const session = useEditorSession();
	const [stage] = useState(() => new PreviewStage(session));
	const surface = useRef<HTMLDivElement>(null);
	const canvas = useRef<HTMLDivElement>(null);
	const selection = useRef<HTMLDivElement>(null);
	const filmRatio = useValueOf(
		session.project,
		({ canvasWidth = 16, canvasHeight = 9 }) => canvasWidth / canvasHeight,
	);
	const clipAlone = useValue(session.clipAlone);
	const tool = useValue(session.toolbox.open);
	const isEarly = tool?.isolatesItem === true && !clipAlone;
	const standing = clipAlone ? standingOf(clipAlone) : upright;
	const aloneRatio = clipAlone?.sourceHeight
		? clipAlone.sourceWidth / clipAlone.sourceHeight
		: undefined;
	const ratio = aloneRatio
		? isOnSide(standing)
			? 1 / aloneRatio
			: aloneRatio
		: filmRatio;
	useLayoutEffect(() => {
		if (!surface.current || !canvas.current || !selection.current) return;
		const close = stage.open(
			surface.current,
			canvas.current,
			selection.current,
		);
		const stop = new PictureGestures(stage).listen(surface.current);
		return () => {
			stop();
			close();
		};
	}, [stage]);
	return (
		<div ref={surface} className={styles.surface}>
			<div
				ref={canvas}
				className={styles.canvas}
				style={{ "--ratio": ratio } as CSSProperties}
				data-canvas
				data-alone={clipAlone !== undefined}
			>
				<PreviewCanvas />
				<OverlayTargets stage={stage} />
				<GuideLines stage={stage} across="canvas" />
				<SelectionFrame ref={selection} stage={stage} />
				<div
					className={styles.tools}
					{...standingData(standing)}
					data-early={isEarly}
				>
					<div
						ref={(element) => {
							session.toolbox.picture.value = element;
						}}
					/>
				</div>
			</div>
			<GuideLines stage={stage} across="preview" />
		</div>
	);
}
