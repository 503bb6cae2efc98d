import { useEffect, useEffectEvent, useRef } from "react";
import type { Stretch } from "../../../../../engine/photo/retouch/geometry.ts";
import { followFinger } from "../../../../ui/zoom/followFinger.ts";
import styles from "./geometry.module.css";

interface PushLayerProps {
	/** How much of the finger's way the photo goes along. */
	force: number;
	/** Every movement of the finger, with all since it went down. */
	onPush: (pushes: readonly Stretch[]) => void;
	onEnd: (pushes: readonly Stretch[]) => void;
}

/** Half as wide as what a finger takes along, in pixels of the screen. */
const fingerRadius = 50;
/** Shorter ways are too many to work out; nobody sees them. */
const shortestStep = 4;

/** The whole photo, which gives way to a finger like clay. */
export function PushLayer({ force, onPush, onEnd }: PushLayerProps) {
	const layer = useRef<HTMLDivElement>(null);
	const push = useEffectEvent(onPush);
	const end = useEffectEvent(onEnd);
	const forceNow = useEffectEvent(() => force);
	useEffect(() => {
		const element = layer.current;
		if (!element) return;
		let pushes: Stretch[] = [];
		let from = { x: 0, y: 0 };
		return followFinger(element, {
			onMove(x, y, isDown) {
				if (isDown) {
					pushes = [];
					from = { x, y };
					return;
				}
				const { width, height } = element.getBoundingClientRect();
				const way = { x: x - from.x, y: y - from.y };
				if (Math.hypot(way.x * width, way.y * height) < shortestStep) return;
				const force = forceNow();
				pushes = [
					...pushes,
					{
						kind: "push",
						...from,
						radius: fingerRadius / width,
						toX: from.x + way.x * force,
						toY: from.y + way.y * force,
					},
				];
				from = { x, y };
				push(pushes);
			},
			onEnd: () => end(pushes),
		});
	}, []);
	return <div ref={layer} className={styles.push} data-one-finger />;
}
