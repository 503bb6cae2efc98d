import { gzipSync, zlibSync } from "fflate";
import type { ColorProfile } from "./colorProfile.ts";
import { partsOf } from "./fileParts.ts";

interface About {
	/** What its colours mean, if not what they mean everywhere. */
	profile?: ColorProfile;
	/** When and how it was taken. */
	notes?: Uint8Array<ArrayBuffer>;
}

/** A JPEG or PNG as the browser has written it, with what there is to tell about it. */
export async function tellAbout(
	picture: Blob,
	{ profile, notes }: About,
): Promise<Blob> {
	if (!profile && !notes) return picture;
	const head = new Uint8Array(await picture.slice(0, 65536).arrayBuffer());
	const isPng = head[0] === 0x89;
	const parts: Uint8Array<ArrayBuffer>[] = [];
	if (notes)
		parts.push(
			isPng
				? pngPart("eXIf", notes)
				: jpegPart(0xe1, joined(bytesOf("Exif\0\0"), notes)),
		);
	if (profile)
		parts.push(
			isPng
				? pngPart("iCCP", joined(bytesOf("P3\0\0"), packed(profile)))
				: jpegPart(0xe2, joined(bytesOf("ICC_PROFILE\0\x01\x01"), profile)),
		);
	// Its first part says what it is, and comes first.
	const [first, ...others] = partsOf(head);
	if (!first) return picture;
	// What the browser says of the colours is only true without a profile.
	const isWrong = /^(iCCP|sRGB|cICP|gAMA|cHRM|e2)$/;
	const kept = others.filter(({ name }) => !profile || !isWrong.test(name));
	return new Blob(
		[
			picture.slice(0, first.end),
			...parts,
			...kept.map(({ start, end }) => picture.slice(start, end)),
			picture.slice((others.at(-1) ?? first).end),
		],
		{ type: picture.type },
	);
}

const packed = (bytes: Uint8Array) =>
	zlibSync(bytes) as Uint8Array<ArrayBuffer>;

const bytesOf = (text: string) =>
	Uint8Array.from(text, (letter) => letter.charCodeAt(0));

function joined(...all: Uint8Array[]): Uint8Array<ArrayBuffer> {
	const whole = new Uint8Array(
		all.reduce((sum, { length }) => sum + length, 0),
	);
	let at = 0;
	for (const part of all) {
		whole.set(part, at);
		at += part.length;
	}
	return whole;
}

function jpegPart(marker: number, content: Uint8Array) {
	const size = content.length + 2;
	return joined(Uint8Array.of(0xff, marker, size >> 8, size & 255), content);
}

function pngPart(name: string, content: Uint8Array) {
	const named = joined(bytesOf(name), content);
	const size = new Uint8Array(4);
	new DataView(size.buffer).setUint32(0, content.length);
	// Both kinds of file check their content in the same way, which ends a gzip file.
	const check = gzipSync(named, { level: 0 }).slice(-8, -4).reverse();
	return joined(size, named, check);
}
