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

/** One thing of a larger value: the view renders only when that thing is another one. */
export function useValueOf<T, Part>(
	holder: ValueNotifier<T>,
	pick: (value: T) => Part,
): Part {
	return useSyncExternalStore(holder.listen, () => pick(holder.value));
}
