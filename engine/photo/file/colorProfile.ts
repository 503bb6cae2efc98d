import { unzlibSync } from "fflate";
import {
	type FilePart,
	headOf,
	partsOf,
} from "../../media/pictures/fileParts.ts";

/** The profile of a photo whose colours go further than those of old screens. */
export type ColorProfile = Uint8Array<ArrayBuffer>;

interface TakenProfile {
	plain: Blob;
	profile?: ColorProfile;
	/** Its colours go as far, but it has other numbers for them, as large cameras do. */
	isForeign?: boolean;
}

/**
 * Takes the profile out of a photo with wide colours, as phones make them. The browser then
 * hands its pixels out as they are stored; whatever happens to them, they keep their meaning
 * as long as the profile is put back (see `photoFile.ts`) and the screen is told.
 * Any other photo stays as it is: the browser turns its colours into common ones.
 */
export async function takeProfile(file: Blob): Promise<TakenProfile> {
	const head = await headOf(file);
	for (const part of partsOf(head)) {
		const profile = profileIn(part);
		const colors = profile && primariesOf(profile);
		if (!colors) continue;
		if (!isWide(colors)) return { plain: file, isForeign: isWider(colors) };
		const { start, end } = part;
		const plain = new Blob([file.slice(0, start), file.slice(end)]);
		return { plain, profile: profile.slice() };
	}
	return takeFromHeic(head, file);
}

const jpegLabel = "ICC_PROFILE\0";

function profileIn({ name, content }: FilePart): ColorProfile | undefined {
	if (name === "e2") {
		const label = textOf(content.subarray(0, jpegLabel.length));
		// Wide ones are small; only those of printers need several parts.
		const isWhole = content[12] === 1 && content[13] === 1;
		return label === jpegLabel && isWhole ? content.subarray(14) : undefined;
	}
	if (name !== "iCCP") return undefined;
	try {
		const nameEnd = content.indexOf(0);
		return unzlibSync(content.subarray(nameEnd + 2)) as ColorProfile;
	} catch {
		return undefined;
	}
}

/** There, a profile lies in a box whose name can be changed into one that nobody reads. */
function takeFromHeic(head: Uint8Array<ArrayBuffer>, file: Blob): TakenProfile {
	if (textOf(head.subarray(4, 8)) !== "ftyp") return { plain: file };
	const label = [..."colrprof"].map((letter) => letter.charCodeAt(0));
	const at = head.findIndex(
		(first, at) =>
			first === label[0] && label.every((byte, i) => head[at + i] === byte),
	);
	if (at < 4) return { plain: file };
	const size = new DataView(head.buffer).getUint32(at - 4);
	const profile = head.slice(at + 8, at - 4 + size);
	const colors = primariesOf(profile);
	if (!colors || !isWide(colors)) return { plain: file };
	const plain = new Blob([file.slice(0, at), "free", file.slice(at + 4)]);
	return { plain, profile };
}

/** Where a profile's red, green and blue lie. */
type Primaries = readonly (readonly number[])[];

const displayP3: Primaries = [
	[0.515, 0.241, -0.001],
	[0.292, 0.692, 0.042],
	[0.157, 0.067, 0.784],
];

const isWide = (colors: Primaries) =>
	displayP3.every((color, i) =>
		color.every((part, j) => Math.abs((colors[i]?.[j] ?? 0) - part) < 0.01),
	);

/** How much of the common red, green and blue is in a colour. */
const commonParts: Primaries = [
	[3.134, -1.617, -0.491],
	[-0.979, 1.916, 0.033],
	[0.072, -0.229, 1.405],
];

/** Whether there are colours that common ones can't mix: they would take less than nothing. */
const isWider = (colors: Primaries) =>
	colors.some((color) =>
		commonParts.some(
			(shares) =>
				shares.reduce((sum, share, i) => sum + share * (color[i] ?? 0), 0) <
				-0.1,
		),
	);

function primariesOf(profile: ColorProfile): Primaries | undefined {
	const view = new DataView(
		profile.buffer,
		profile.byteOffset,
		profile.byteLength,
	);
	try {
		const places = new Map<string, number>();
		for (let tag = 0; tag < view.getUint32(128); tag++) {
			const at = 132 + 12 * tag;
			places.set(textOf(profile.subarray(at, at + 4)), view.getUint32(at + 4));
		}
		const found = ["rXYZ", "gXYZ", "bXYZ"].map((name) => places.get(name));
		if (found.includes(undefined)) return undefined;
		return found.map((at = 0) =>
			[8, 12, 16].map((part) => view.getInt32(at + part) / 65536),
		);
	} catch {
		// It ends too early.
		return undefined;
	}
}

const textOf = (bytes: Uint8Array) => String.fromCharCode(...bytes);
