import type { ColorProfile } from "./colorProfile.ts";

const colors = {
	wtpt: [0.9642, 1, 0.8249],
	rXYZ: [0.60974, 0.31111, 0.01947],
	gXYZ: [0.20528, 0.62567, 0.06087],
	bXYZ: [0.14919, 0.06322, 0.74457],
};

const bytesOf = (text: string) => [...text].map((sign) => sign.charCodeAt(0));

/** What large cameras say of their colours: a stronger green than that of most screens. */
export function cameraProfile(): ColorProfile {
	const color = (parts: readonly number[]) => {
		const tag = new DataView(new ArrayBuffer(20));
		for (const [i, byte] of bytesOf("XYZ ").entries()) tag.setUint8(i, byte);
		for (const [i, part] of parts.entries())
			tag.setInt32(8 + 4 * i, Math.round(part * 65536));
		return new Uint8Array(tag.buffer);
	};
	// A gamma of 2.2.
	const curve = Uint8Array.of(
		...bytesOf("curv"),
		0,
		0,
		0,
		0,
		0,
		0,
		0,
		1,
		2,
		51,
		0,
		0,
	);
	const tags: [string, Uint8Array][] = [
		...Object.entries(colors).map(([name, parts]): [string, Uint8Array] => [
			name,
			color(parts),
		]),
		["rTRC", curve],
		["gTRC", curve],
		["bTRC", curve],
	];
	const start = 132 + 12 * tags.length;
	const size = tags.reduce((sum, [, tag]) => sum + tag.length, start);
	const profile = new Uint8Array(size);
	const view = new DataView(profile.buffer);
	view.setUint32(0, size);
	view.setUint32(8, 0x02100000);
	profile.set(bytesOf("mntrRGB XYZ "), 12);
	profile.set(bytesOf("acsp"), 36);
	profile.set(color(colors.wtpt).subarray(8), 68);
	view.setUint32(128, tags.length);
	let at = start;
	for (const [i, [name, tag]] of tags.entries()) {
		profile.set(bytesOf(name), 132 + 12 * i);
		view.setUint32(136 + 12 * i, at);
		view.setUint32(140 + 12 * i, tag.length);
		profile.set(tag, at);
		at += tag.length;
	}
	return profile;
}
