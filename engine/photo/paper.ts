/**
 * Room for a photo at its full size, in the computer's own memory: a failure of the graphics
 * side can't wipe it, and it is written into a file from there.
 */
export function paperOf(width: number, height: number) {
	const canvas = new OffscreenCanvas(width, height);
	const context = canvas.getContext("2d", { willReadFrequently: true });
	if (!context) throw new Error(`There is no room for ${width} × ${height}.`);
	return context;
}
