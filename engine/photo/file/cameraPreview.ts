import { readFields, readNotes, turnTag, writeNotes } from "./cameraNotes.ts";
import { tellAbout } from "./photoFile.ts";

/** The small picture that cameras put beside their notes, upright; nothing where there is none. */
export async function cameraPreview(photo: Blob): Promise<Blob | undefined> {
	const notes = await readNotes(photo);
	if (!notes) return undefined;
	const { view, isLittle, all, end } = notes;
	try {
		// What is told about it follows what is told about the photo.
		const next = view.getUint32(end, isLittle);
		const about = next ? readFields(view, isLittle, next) : [];
		const [start, length] = [0x0201, 0x0202].map((tag) => {
			const field = about.find((field) => field.tag === tag);
			return field && view.getUint32(field.at, isLittle);
		});
		if (!start || !length) return undefined;
		const from = view.byteOffset + start;
		const picture = new Blob([view.buffer.slice(from, from + length)]);
		const turn = all.filter(({ tag }) => tag === turnTag);
		return await tellAbout(picture, { notes: writeNotes(isLittle, turn, []) });
	} catch {
		// They are damaged, and the photo itself will be there soon.
		return undefined;
	}
}
