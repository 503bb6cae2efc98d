/*
 * Turns a document's arguments into a framed comparison of two pictures. The builder reads the
 * values, and Compared passes them on to BeforeAfter inside an element that sets --play, so
 * animations naming that variable pause while useIsMoving is false.
 */
import { BeforeAfter } from "../../../ui/components/BeforeAfter.tsx";
import type { WidgetBuilder } from "../../runtime/RemoteWidget.tsx";
import { type Fit, fitOf, frameOf, Media, MediaFrame } from "./Media.tsx";
import { durationOf } from "./records.ts";
import { playStyle, useIsMoving } from "./useMotion.ts";

interface ComparedProps {
	before?: string;
	after?: string;
	fit?: Fit;
	periodMs: number;
	beginMs: number;
	isFixed: boolean;
}

/** Two pictures by their paths; the line between them moves. */
export function Compared({
	before,
	after,
	fit,
	periodMs,
	beginMs,
	isFixed,
}: ComparedProps) {
	return (
		<div style={playStyle(useIsMoving())}>
			<BeforeAfter
				before={<Media path={before} fit={fit} />}
				after={<Media path={after} fit={fit} />}
				sweep={{ periodMs, beginMs }}
				isFixed={isFixed}
			/>
		</div>
	);
}

/**
 * The period is at least 1 ms, so a 0 becomes 1, while the delay may be 0. Anything but an
 * explicit false leaves isFixed false.
 */
export const appBeforeAfter: WidgetBuilder = (given) => (
	<MediaFrame {...frameOf(given)}>
		<Compared
			before={given.text("before")}
			after={given.text("after")}
			fit={fitOf(given)}
			periodMs={durationOf(given, "durationMs", 5000, 1)}
			beginMs={durationOf(given, "delayMs", 0)}
			isFixed={given.flag("interactive") === false}
		/>
	</MediaFrame>
);
