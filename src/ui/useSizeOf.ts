import { useEffect, useState } from "react";

/** How large an element is on the screen, in pixels; nothing until that is known. */
export function useSizeOf(element: HTMLElement | null) {
	const [size, setSize] = useState({ width: 0, height: 0 });
	useEffect(() => {
		if (!element) return;
		const sizes = new ResizeObserver(() =>
			setSize({ width: element.clientWidth, height: element.clientHeight }),
		);
		sizes.observe(element);
		return () => sizes.disconnect();
	}, [element]);
	return size;
}
