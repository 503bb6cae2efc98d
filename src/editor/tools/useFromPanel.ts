import { useEffect, useEffectEvent } from "react";
import type { PanelsWord } from "./toolbox.ts";

/** Lets the toolbox ask the open tool's panel, for as long as that is there. */
export function useFromPanel<Name extends keyof PanelsWord>(
	toolbox: Pick<PanelsWord, Name>,
	name: Name,
	answer: NonNullable<PanelsWord[Name]>,
): void {
	const latest = useEffectEvent(answer as () => unknown);
	useEffect(() => {
		toolbox[name] = (() => latest()) as PanelsWord[Name];
		return () => {
			toolbox[name] = undefined;
		};
	}, [toolbox, name]);
}
