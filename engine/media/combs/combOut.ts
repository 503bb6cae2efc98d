/** Differences that small are noise. */
const leastStep = 8;

/**
 * Replaces the second moment of a picture by what lies between the lines of the first, where
 * the two differ. What stood still keeps all of its lines.
 */
function combOut(
	plane: Uint8Array,
	width: number,
	height: number,
	stride: number,
): void {
	for (let y = 1; y < height; y += 2) {
		const line = y * stride;
		const above = line - stride;
		const below = y + 1 < height ? line + stride : above;
		for (let x = 0; x < width; x++) {
			const here = plane[line + x] as number;
			const up = plane[above + x] as number;
			const down = plane[below + x] as number;
			const fromUp = here - up;
			const fromDown = here - down;
			const isTooth =
				(fromUp > leastStep && fromDown > leastStep) ||
				(fromUp < -leastStep && fromDown < -leastStep);
			if (isTooth) plane[line + x] = (up + down + 1) >> 1;
		}
	}
}

const planesOf = {
	I420: [
		[1, 1],
		[2, 1],
		[2, 1],
	],
	NV12: [
		[1, 1],
		[2, 2],
	],
} as const;

/** A copy without combs; nothing where the browser doesn't hand out its pixels. */
export async function combedOut(
	frame: VideoFrame,
): Promise<VideoFrame | undefined> {
	const { format, visibleRect } = frame;
	if (!visibleRect || (format !== "I420" && format !== "NV12"))
		return undefined;
	const { width, height } = visibleRect;
	const bytes = new Uint8Array(frame.allocationSize());
	const layout = await frame.copyTo(bytes);
	for (const [i, [smaller, channels]] of planesOf[format].entries()) {
		const { offset, stride } = layout[i] as PlaneLayout;
		const across = Math.ceil(width / smaller) * channels;
		const down = Math.ceil(height / smaller);
		combOut(bytes.subarray(offset), across, down, stride);
	}
	return new VideoFrame(bytes, {
		format,
		layout,
		codedWidth: width,
		codedHeight: height,
		displayWidth: frame.displayWidth,
		displayHeight: frame.displayHeight,
		timestamp: frame.timestamp,
		duration: frame.duration ?? undefined,
		colorSpace: frame.colorSpace,
	});
}
