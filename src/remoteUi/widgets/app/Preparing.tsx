/*
 * Shows a list of steps that are ticked off by a timer, with a progress bar above them. One
 * counter, round, drives everything: the effect sets a timer for each round, goOn raises the
 * counter, and the bar and the markers are derived from it. Time counts only while the flow page
 * is the current one.
 */
import { type CSSProperties, useEffect, useEffectEvent, useState } from "react";
import { isAgentModeActive } from "../../../platform/log/agentMode.ts";
import { classNames } from "../../../ui/components/classNames.ts";
import { Spinner } from "../../../ui/components/Spinner.tsx";
import { useIsCurrentFlowPage } from "../../flow/flowPage.ts";
import type { WidgetBuilder } from "../../runtime/RemoteWidget.tsx";
import { colorOf } from "../colorOf.ts";
import { firstColor, gradientOf } from "./gradientOf.ts";
import styles from "./Preparing.module.css";
import { durationOf, recordsOf, textIn } from "./records.ts";
import { rem, weightOf } from "./textStyle.ts";
import { playStyle, useIsMoving, useIsStill } from "./useMotion.ts";

interface PreparingProps {
	steps: { label: string; sub: string }[];
	firstMs: number;
	stepMs: number;
	onDone: () => void;
	/** What a step is about is read before it is done, too. */
	showsSubs: boolean;
	ticksPop: boolean;
	isSmooth: boolean;
	style: CSSProperties;
	labelStyle: CSSProperties;
}

/** Ticks its steps off one after another while it is looked at, then tells that it is done. */
function Preparing({
	steps,
	firstMs,
	stepMs,
	onDone,
	showsSubs,
	ticksPop,
	isSmooth,
	style,
	labelStyle,
}: PreparingProps) {
	const isAutomated = isAgentModeActive();
	const isStill = useIsStill();
	const isMoving = useIsMoving();
	const isCurrent = useIsCurrentFlowPage();
	// At least one, so that an empty list also waits before it is done.
	const rounds = Math.max(steps.length, 1);
	const [round, setRound] = useState(0);
	// Under automation all steps show as ticked from the first render, without a timer.
	const done = isAutomated ? steps.length : round;
	// One timer more than there are rounds: the last one leaves the final tick in sight before
	// onDone. With two steps, firstMs 2000 and stepMs 800, ticks come at 2000 and 2800, and onDone
	// at 3600.
	const goOn = useEffectEvent(() => {
		setRound(round + 1);
		if (round === rounds) onDone();
	});
	// Leaving the page clears the timer but keeps the round, so the step under way waits its full
	// time again on return. Once round exceeds rounds no timer is set, which keeps onDone from
	// being called twice.
	useEffect(() => {
		if (!isCurrent || isAutomated || round > rounds) return;
		const timer = setTimeout(() => goOn(), round ? stepMs : firstMs);
		return () => clearTimeout(timer);
	}, [isCurrent, isAutomated, round, rounds, firstMs, stepMs]);

	// The counter ends above the number of steps, 3 for two of them, hence the limit of 1. No
	// steps make a full bar and avoid dividing by zero.
	const share = steps.length ? Math.min(done / steps.length, 1) : 1;
	const barStyle = {
		"--done": share,
		"--duration": `${firstMs + stepMs * steps.length}ms`,
	};
	return (
		<div
			className={styles.preparing}
			style={{ ...style, ...playStyle(isMoving) }}
		>
			<div
				className={styles.bar}
				role="progressbar"
				aria-valuenow={Math.round(share * 100)}
				aria-label={steps[Math.min(done, steps.length - 1)]?.label}
			>
				<span
					className={classNames(isSmooth && !isStill && styles.smooth)}
					style={barStyle as CSSProperties}
				/>
			</div>
			<ul className={styles.steps}>
				{steps.map(({ label, sub }, at) => {
					// With done at 1, the first step is ticked and the second has the spinner. If
					// ticks pop, no spinner is drawn; circle and tick are there from the start and
					// only data-done changes.
					const isDone = at < done;
					const isNow = at === done && !ticksPop;
					return (
						// biome-ignore lint/suspicious/noArrayIndexKey: each is its place
						<li key={at}>
							<span className={styles.marker} aria-hidden>
								{isNow && <Spinner size={20} />}
								{!isNow && (ticksPop || !isDone) && (
									<span className={styles.circle} />
								)}
								{(isDone || ticksPop) && (
									<span
										className={classNames(
											styles.tick,
											ticksPop && styles.popping,
										)}
										data-done={isDone || undefined}
									>
										✓
									</span>
								)}
							</span>
							<span className={styles.words}>
								<span style={labelStyle}>{label}</span>
								{sub && (isDone || showsSubs) && (
									<span className={styles.sub}>{sub}</span>
								)}
							</span>
						</li>
					);
				})}
			</ul>
		</div>
	);
}

export const appPreparing: WidgetBuilder = (given) => {
	const onDone = given.handler("onDone");
	// Read before the rest because it is also the default for firstMs.
	const stepMs = durationOf(given, "stepMs", 800);
	const style = {
		"--color0": colorOf(given, "color0") ?? firstColor,
		"--gradient": gradientOf(given),
		"--circle": colorOf(given, "circleColor") ?? "#14141e",
		"--circle-border": colorOf(given, "circleBorderColor") ?? "#ffffff1a",
		"--sub": colorOf(given, "subColor") ?? "#7a7a88",
		"--row-gap": `${given.number("rowGap") ?? 20}px`,
		"--top-gap": `${given.number("topGap") ?? 34}px`,
	} as CSSProperties;
	return (
		<Preparing
			steps={recordsOf(given, "steps", (at) => ({
				label: textIn(given, "steps", at, "label"),
				sub: textIn(given, "steps", at, "sub"),
			}))}
			firstMs={durationOf(given, "firstMs", stepMs)}
			stepMs={stepMs}
			onDone={() => onDone?.()}
			showsSubs={given.flag("subAlways") ?? false}
			ticksPop={given.flag("popCheck") ?? false}
			isSmooth={given.flag("smoothBar") ?? false}
			style={style}
			labelStyle={{
				fontSize: rem(given.number("labelSize") ?? 17),
				fontWeight: weightOf(given, "labelWeight") ?? 500,
			}}
		/>
	);
};
