import { useSyncExternalStore } from "react";
import type { Notifier, ValueNotifier } from "../platform/notifier.ts";

/** Renders the component again whenever `holder` notifies. */
export function useNotifier(holder: Notifier): void {
	useSyncExternalStore(holder.listen, () => holder.changes);
}

/** The holder's current value, kept up to date. */
export function useValue<T>(holder: ValueNotifier<T>): T {
	return useSyncExternalStore(holder.listen, () => holder.value);
}
