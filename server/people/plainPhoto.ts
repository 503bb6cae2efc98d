import { photoSide } from "../../protocol/people.ts";

/** Parts of a JPEG without which nobody can show it: all but notes, and what only some browsers add. */
const isNeeded = (kind: number) =>
	kind === 0xdb || // How fine its colours are.
	kind === 0xc0 || // Its size, and two more ways to store the same.
	kind === 0xc1 ||
	kind === 0xc2 ||
	kind === 0xc4 || // The code that it is written in.
	kind === 0xdd;

/** A JPEG of the size that people's photos have, with nothing but its picture; nothing when it is none. */
export function plainPhoto(file: Buffer): Buffer | undefined {
	if (file.length < 4 || file.readUInt16BE(0) !== 0xffd8) return undefined;
	const kept = [file.subarray(0, 2)];
	let isSized = false;
	let at = 2;
	while (at + 4 <= file.length && file[at] === 0xff) {
		const kind = file[at + 1] ?? 0;
		let end = at + 2 + file.readUInt16BE(at + 2);
		if (kind >= 0xc0 && kind <= 0xc2) {
			if (isSized || end > file.length || end < at + 9) return undefined;
			isSized =
				file.readUInt16BE(at + 5) === photoSide &&
				file.readUInt16BE(at + 7) === photoSide;
			if (!isSized) return undefined;
		}
		// Behind its head the picture itself follows, until something else than a pause in it.
		if (kind === 0xda)
			while (end < file.length && !endsPicture(file, end)) end++;
		if (kind === 0xda || isNeeded(kind)) kept.push(file.subarray(at, end));
		at = end;
		if (kind === 0xda && file[at + 1] === 0xd9)
			return isSized
				? Buffer.concat([...kept, file.subarray(at, at + 2)])
				: undefined;
	}
	return undefined;
}

function endsPicture(file: Buffer, at: number): boolean {
	const next = file[at + 1] ?? 0;
	return file[at] === 0xff && next !== 0 && !(next >= 0xd0 && next <= 0xd7);
}
