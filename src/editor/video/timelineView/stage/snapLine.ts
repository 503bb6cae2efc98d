/** A line where something dragged meets another thing. */
export class SnapLine {
	#line?: HTMLElement;

	add = (element: HTMLElement | null) => {
		if (!element) return;
		this.#line = element;
		return () => {
			this.#line = undefined;
		};
	};

	/** At so many pixels from the view's start, or nowhere. */
	show(at: number | undefined): void {
		const line = this.#line;
		const isHidden = at === undefined;
		if (!line || (isHidden && line.hidden)) return;
		line.hidden = isHidden;
		if (!isHidden) line.style.left = `${at}px`;
	}
}
