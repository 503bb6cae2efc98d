import { type RefObject, useLayoutEffect, useState } from "react";
import { Real } from "../../../protocol/remoteUi/library.ts";

/** What every screen hears of the place that it is shown in. */
interface Surroundings {
	/** What the phone's own bar and cut-outs cover above, in pixels. */
	safeTop: Real;
	/** There is more room beside each other than below. */
	wide: boolean;
}

export function useSurroundings(
	place: RefObject<HTMLElement | null>,
): Surroundings {
	const [surroundings, setSurroundings] = useState<Surroundings>({
		safeTop: new Real(0),
		wide: false,
	});
	useLayoutEffect(() => {
		const element = place.current;
		if (!element) return;
		const measure = () => {
			const { clientWidth, clientHeight } = element;
			const inset = getComputedStyle(element).getPropertyValue("--inset-top");
			const safeTop = Number.parseFloat(inset) || 0;
			const wide = clientWidth > clientHeight;
			setSurroundings((known) =>
				known.safeTop.value === safeTop && known.wide === wide
					? known
					: { safeTop: new Real(safeTop), wide },
			);
		};
		measure();
		const observer = new ResizeObserver(measure);
		observer.observe(element);
		return () => observer.disconnect();
	}, [place]);
	return surroundings;
}
