import { type CSSProperties, useState } from "react";
import { classNames } from "../../../ui/components/classNames.ts";
import type { WidgetBuilder } from "../../runtime/RemoteWidget.tsx";
import { Media, MediaFrame } from "./Media.tsx";
import { durationOf, mostItems, recordsOf } from "./records.ts";
import styles from "./Slideshow.module.css";
import { playStyle, useIsMoving } from "./useMotion.ts";

interface FadingProps {
	srcs: string[];
	/** From one picture to the next. */
	intervalMs: number;
	/** At its end. */
	fadeMs: number;
}

/** One picture after the other, without end; the next one is there before it is seen. */
function Fading({ srcs, intervalMs, fadeMs }: FadingProps) {
	const [turn, setTurn] = useState(0);
	const isMoving = useIsMoving();
	const shown = turn % srcs.length;
	const next = (shown + 1) % srcs.length;
	const isChanging = srcs.length > 1 && intervalMs > 0;
	const style = {
		...playStyle(isMoving),
		"--rest": `${Math.max(intervalMs - fadeMs, 0)}ms`,
		"--fade": `${Math.min(fadeMs, intervalMs)}ms`,
	} as CSSProperties;
	// Later ones lie above earlier ones.
	const slides = isChanging ? [shown, next].sort((a, b) => a - b) : [shown];
	return (
		<MediaFrame>
			{slides.map((at) => (
				<div
					key={at}
					className={classNames(
						styles.slide,
						isChanging && (at === shown ? styles.shown : styles.next),
					)}
					style={style}
					onAnimationEnd={({ target, currentTarget }) => {
						if (at === shown && target === currentTarget) setTurn(turn + 1);
					}}
				>
					<Media path={srcs[at]} />
				</div>
			))}
		</MediaFrame>
	);
}

interface MarqueeProps {
	srcs: string[];
	width: number;
	height: number;
	gap: number;
	radius: number;
	/** Until all have passed. */
	durationMs: number;
}

/** They pass by in a row that has no end. */
function Marquee({
	srcs,
	width,
	height,
	gap,
	radius,
	durationMs,
}: MarqueeProps) {
	const way = srcs.length * (width + gap);
	// So many that the row is full while the first ones leave.
	const widest = Math.max(screen.width, screen.height);
	const tiles = Math.min(
		srcs.length * (1 + Math.max(1, Math.ceil(widest / way))),
		2 * mostItems,
	);
	const style = { "--way": `${way}px`, "--duration": `${durationMs}ms` };
	return (
		<div
			className={styles.strip}
			style={{
				...(style as CSSProperties),
				...playStyle(useIsMoving()),
				blockSize: height,
			}}
		>
			<div className={styles.tiles}>
				{Array.from({ length: tiles }, (_, at) => (
					<span
						// biome-ignore lint/suspicious/noArrayIndexKey: each is its place
						key={at}
						style={{
							inlineSize: width,
							blockSize: height,
							marginInlineEnd: gap,
							borderRadius: radius,
						}}
					>
						<Media path={srcs[at % srcs.length]} />
					</span>
				))}
			</div>
		</div>
	);
}

export const appSlideshow: WidgetBuilder = (given) => {
	const srcs = recordsOf(given, "srcs", (at) => given.text("srcs", at) ?? "");
	if (!srcs.length) return null;
	if (given.text("mode") === "marquee")
		return (
			<Marquee
				srcs={srcs}
				width={Math.max(given.number("itemWidth") ?? 150, 1)}
				height={given.number("itemHeight") ?? 200}
				gap={Math.max(given.number("gap") ?? 12, 0)}
				radius={given.number("radius") ?? 16}
				durationMs={durationOf(given, "durationMs", 26000)}
			/>
		);
	return (
		<Fading
			srcs={srcs}
			intervalMs={durationOf(given, "intervalMs", 2500)}
			fadeMs={durationOf(given, "fadeMs", 800)}
		/>
	);
};
