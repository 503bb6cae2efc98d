import { useEffect } from "react";
import type { Toolbox } from "./toolbox.ts";

/** Says beside ✓ what that costs, in credits; nothing for 0. */
export function usePriceOfKeeping(
	toolbox: Pick<Toolbox<never>, "price">,
	price: number,
): void {
	useEffect(() => {
		toolbox.price.value = price;
		return () => {
			toolbox.price.value = 0;
		};
	}, [toolbox, price]);
}
