/*
 * Shows a picture or film that slowly zooms inside a frame. The builder nests three layers: the
 * frame takes radius, mask and overlaid child, Zoom carries the animation, and Media fills it.
 * Mask and child lie beside Zoom, not in it, so they do not grow with the picture.
 */
import type { CSSProperties, ReactNode } from "react";
import type { WidgetBuilder } from "../../runtime/RemoteWidget.tsx";
import styles from "./KenBurns.module.css";
import { frameOf, Media, MediaFrame } from "./Media.tsx";
import { durationOf } from "./records.ts";
import { playStyle, useIsMoving } from "./useMotion.ts";

interface ZoomProps {
	durationMs: number;
	scale: number;
	children: ReactNode;
}

/** Comes slowly closer, and goes back. */
function Zoom({ durationMs, scale, children }: ZoomProps) {
	const style = { "--duration": `${durationMs}ms`, "--scale": scale };
	return (
		<div
			className={styles.zoom}
			style={{ ...(style as CSSProperties), ...playStyle(useIsMoving()) }}
		>
			{children}
		</div>
	);
}

export const appKenBurns: WidgetBuilder = (given) => (
	<MediaFrame {...frameOf(given)}>
		<Zoom
			durationMs={durationOf(given, "durationMs", 14000)}
			scale={given.number("maxScale") ?? 1.08}
		>
			<Media path={given.text("src")} />
		</Zoom>
	</MediaFrame>
);
