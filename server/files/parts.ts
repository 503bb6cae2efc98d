import { partSize } from "../../protocol/uploads.ts";

export interface Part {
	/** From 1 on. */
	number: number;
	size: number;
}

/** The parts in which a file of this size arrives; a broken connection costs one at most. */
export function partsOf(size: number): Part[] {
	return Array.from({ length: Math.ceil(size / partSize) }, (_, index) => ({
		number: index + 1,
		size: Math.min(partSize, size - index * partSize),
	}));
}
