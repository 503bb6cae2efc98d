import { zlibSync } from "fflate";
import { partsOf } from "../../media/pictures/fileParts.ts";
import type { ColorProfile } from "./colorProfile.ts";

export interface About {
	/** What its colours mean, if not what they mean everywhere. */
	profile?: ColorProfile;
	/** When and how it was taken. */
	notes?: Uint8Array<ArrayBuffer>;
}

/** A JPEG or PNG as the browser has written it, with what there is to tell about it. */
export async function tellAbout(picture: Blob, about: About): Promise<Blob> {
	const { profile, notes } = about;
	if (!profile && !notes) return picture;
	const head = new Uint8Array(await picture.slice(0, 65536).arrayBuffer());
	// Its first part says what it is, and comes first.
	const [first, ...others] = partsOf(head);
	if (!first) return picture;
	// What the browser says of the colours is only true without a profile.
	const isWrong = /^(iCCP|sRGB|cICP|gAMA|cHRM|e2)$/;
	const kept = others.filter(({ name }) => !profile || !isWrong.test(name));
	return new Blob(
		[
			picture.slice(0, first.end),
			...partsAbout(about, head[0] === 0x89),
			...kept.map(({ start, end }) => picture.slice(start, end)),
			picture.slice((others.at(-1) ?? first).end),
		],
		{ type: picture.type },
	);
}

/** The same as parts of a PNG or JPEG; they come before its pixels. */
export function partsAbout(
	{ profile, notes }: About,
	isPng: boolean,
): Uint8Array<ArrayBuffer>[] {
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
	return parts;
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

export function pngPart(
	name: string,
	content: Uint8Array,
): Uint8Array<ArrayBuffer> {
	const named = joined(bytesOf(name), content);
	const size = new DataView(new ArrayBuffer(8));
	size.setUint32(0, content.length);
	size.setUint32(4, checkOf(named));
	const [length, check] = [0, 4].map(
		(at) => new Uint8Array(size.buffer, at, 4),
	);
	return joined(length as Uint8Array, named, check as Uint8Array);
}

const checks = Int32Array.from({ length: 256 }, (_, byte) => {
	let check = byte;
	for (let bit = 0; bit < 8; bit++)
		check = check & 1 ? 0xedb88320 ^ (check >>> 1) : check >>> 1;
	return check;
});

/** By which a reader sees that a part has arrived whole. */
function checkOf(bytes: Uint8Array): number {
	let check = -1;
	for (const byte of bytes)
		check = (checks[(check ^ byte) & 255] as number) ^ (check >>> 8);
	return ~check;
}
