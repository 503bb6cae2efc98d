import { useEffect, useEffectEvent } from "react";
import type { Toolbox } from "./toolbox.ts";

/** Lets ✓ wait for what the open tool still works out (see `Toolbox.beforeKeep`). */
export function useBeforeKeep(
	toolbox: Pick<Toolbox<never>, "beforeKeep">,
	work: () => Promise<unknown>,
): void {
	const latest = useEffectEvent(work);
	useEffect(() => {
		toolbox.beforeKeep = () => latest();
		return () => {
			toolbox.beforeKeep = undefined;
		};
	}, [toolbox]);
}
