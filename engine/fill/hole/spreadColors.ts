import type { Level } from "../raster.ts";

/** Fills the hole from its edge inwards with what lies next to it. */
export function spreadColors({
	width,
	height,
	data,
	hole,
	missing,
}: Level): void {
	const isOpen = Uint8Array.from(hole);
	let open = Array.from(missing);
	while (open.length) {
		const ring: number[] = [];
		const rest: number[] = [];
		for (const at of open) {
			const x = at % width;
			const sides = [
				x > 0 ? at - 1 : -1,
				x < width - 1 ? at + 1 : -1,
				at - width,
				at < width * (height - 1) ? at + width : -1,
			].filter((side) => side >= 0 && !isOpen[side]);
			if (!sides.length) {
				rest.push(at);
				continue;
			}
			ring.push(at);
			for (let part = 0; part < 4; part++) {
				let sum = 0;
				for (const side of sides) sum += data[side * 4 + part] as number;
				data[at * 4 + part] = sum / sides.length;
			}
		}
		// Nothing is known of this picture.
		if (!ring.length) return;
		for (const at of ring) isOpen[at] = 0;
		open = rest;
	}
}
