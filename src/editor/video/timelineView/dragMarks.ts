import { formatDecimal } from "../../../ui/formatDecimal.ts";
import { paceOf, readingMs } from "../../../ui/paceOf.ts";
import { MovingLayer } from "./movingLayer.ts";

/** What the timeline shows beside an item that a finger holds. */
export class DragMarks {
	#snapLine?: HTMLElement;
	#length?: { label: HTMLElement; layer: MovingLayer };
	/** The same piece of text stays, for a new one would be laid out from the start. */
	readonly #lengthText = new Text();
	#lengthSec = 0;
	readonly #lengthToRead = paceOf(readingMs, () => {
		this.#lengthText.data = `${formatDecimal(this.#lengthSec, 1)} s`;
	});

	/** A line where something dragged meets another thing. */
	addSnapLine = (element: HTMLElement | null) => {
		if (!element) return;
		this.#snapLine = element;
		return () => {
			this.#snapLine = undefined;
		};
	};

	addLength = (label: HTMLElement | null) => {
		if (!label) return;
		label.append(this.#lengthText);
		const layer = new MovingLayer(label);
		this.#length = { label, layer };
		return () => {
			this.#lengthToRead.stop();
			layer.close();
			this.#length = undefined;
		};
	};

	/** At so many pixels from the view's start, or nowhere. */
	showSnapLine(at: number | undefined): void {
		const line = this.#snapLine;
		const isHidden = at === undefined;
		if (!line || (isHidden && line.hidden)) return;
		line.hidden = isHidden;
		if (!isHidden) line.style.left = `${at}px`;
	}

	/** The same for the length of the item. */
	showLength(at: number | undefined, durationSec: number): void {
		if (!this.#length) return;
		const { label, layer } = this.#length;
		if (label.hidden !== (at === undefined)) label.hidden = !label.hidden;
		if (at === undefined) return;
		this.#lengthSec = durationSec;
		this.#lengthToRead.run();
		layer.moveTo(Math.round(at));
	}
}
