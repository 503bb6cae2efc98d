type Listener = (isInSight: boolean) => void;

const listeners = new WeakMap<Element, Listener>();
let observer: IntersectionObserver | undefined;

/** Tells when an element comes into sight, a little ahead while it scrolls, and leaves it. */
export function watchSight(element: Element, listener: Listener): () => void {
	observer ??= new IntersectionObserver(
		(entries) => {
			for (const { target, isIntersecting } of entries)
				listeners.get(target)?.(isIntersecting);
		},
		// Only newer browsers look ahead inside of what scrolls.
		{ scrollMargin: "60px" } as IntersectionObserverInit,
	);
	listeners.set(element, listener);
	observer.observe(element);
	return () => {
		observer?.unobserve(element);
		listeners.delete(element);
	};
}
