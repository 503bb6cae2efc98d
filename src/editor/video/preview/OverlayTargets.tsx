import { useLayoutEffect, useRef } from "react";
import { useValue } from "../../../ui/useNotifier.ts";
import styles from "./OverlayTargets.module.css";
import type { OverlayTarget, PreviewStage } from "./previewStage.ts";

/** Makes every overlay that is to be seen something to tap. */
export function OverlayTargets({ stage }: { stage: PreviewStage }) {
	return useValue(stage.targets).map((target) => (
		<Target key={target.id} stage={stage} target={target} />
	));
}

function Target({
	stage,
	target: { id, clipId, label },
}: {
	stage: PreviewStage;
	target: OverlayTarget;
}) {
	const button = useRef<HTMLButtonElement>(null);
	useLayoutEffect(
		() => stage.addTarget(id, button.current as HTMLButtonElement),
		[stage, id],
	);
	return (
		<button
			ref={button}
			type="button"
			className={styles.target}
			aria-label={label}
			data-overlay={clipId}
		/>
	);
}
