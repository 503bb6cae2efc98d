import type { CSSProperties } from "react";
import { isAgentModeActive } from "../../../platform/log/agentMode.ts";
import { useReducedMotion } from "../../../ui/motion/useReducedMotion.ts";
import { useIsCurrentFlowPage } from "../../flow/flowPage.ts";

/** Nothing moves by itself for people who want calm, nor for whoever compares pictures of screens. */
export const useIsStill = (): boolean =>
	useReducedMotion() || isAgentModeActive();

/** Whether things may move by themselves now; on pages out of sight they rest. */
export function useIsMoving(): boolean {
	const isStill = useIsStill();
	return useIsCurrentFlowPage() && !isStill;
}

/** For the animations of an element's style, which name `var(--play)`. */
export const playStyle = (isMoving: boolean): CSSProperties =>
	({ "--play": isMoving ? "running" : "paused" }) as CSSProperties;
