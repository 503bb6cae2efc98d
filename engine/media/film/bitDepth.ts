/** Bits of each colour value, read from a codec's parameter text; 8 when it tells nothing. */
export function bitDepthOf(codec: string): number {
	const [name, ...parts] = codec.split(".");
	switch (name) {
		case "avc1":
		case "avc3": {
			const profile = Number.parseInt((parts[0] ?? "").slice(0, 2), 16);
			return profile === 110 || profile === 122 ? 10 : 8;
		}
		case "hvc1":
		case "hev1":
			return parts[0] === "2" ? 10 : 8;
		case "vp09":
			return Number(parts[2]) || 8;
		case "av01":
			return Number(parts[2]) || 8;
		default:
			return 8;
	}
}
