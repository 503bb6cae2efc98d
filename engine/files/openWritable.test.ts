import { expect, test, vi } from "vitest";
import type { FileAccess } from "./fileAccess.ts";
import { directWritable, writeParts } from "./openWritable.ts";

const accessWithRoomFor = (room: number) =>
	({
		write: (data, { at }) => Math.min(data.length, Math.max(0, room - at)),
		flush: vi.fn(),
		close: vi.fn(),
	}) as Partial<FileAccess> as FileAccess;

test.each([
	["that is whole", 6, undefined],
	["that finds no room", 5, "No room"],
])(
	"a file %s is closed once: open ones can't be removed",
	async (_, room, problem) => {
		const access = accessWithRoomFor(room);
		const written = writeParts(directWritable(access), ["one", "two"]);
		if (problem) await expect(written).rejects.toThrow(problem);
		else await written;
		expect(access.close).toHaveBeenCalledOnce();
	},
);
