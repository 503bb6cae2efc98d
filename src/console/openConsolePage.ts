import type { ReactNode } from "react";
import { layers } from "../ui/overlay/layerStack.ts";

/** Shows a page of the console over the one that is open. */
export function openConsolePage(content: ReactNode): void {
	layers.show({ kind: "screen", content });
}
