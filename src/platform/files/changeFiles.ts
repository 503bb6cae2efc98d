import { removeContent } from "./fileContents.ts";
import { fileIndex } from "./fileIndex.ts";
import { editTable, type TableEdit, type TableReader } from "./fileTable.ts";
import { endWrite, isOvertaken } from "./writeOrder.ts";

/** Whoever has just opened a file that is then replaced can finish reading it. */
const readersNeedMs = 10_000;

/**
 * Makes the planned edits, all or none, except for paths that something begun
 * later has changed; frees the space that no file uses any more. Answers
 * whether anything was changed. What is new at `path` needn't wait for the disk.
 */
export async function changeFiles(
	began: number,
	plan: (reader: TableReader) => Promise<TableEdit[]> | TableEdit[],
	path?: string,
): Promise<boolean> {
	const isNew = path !== undefined && !fileIndex.get(path);
	let edits: TableEdit[] = [];
	const freed = await editTable(
		async (reader) => {
			edits = (await plan(reader)).filter(
				({ path }) => !isOvertaken(path, began),
			);
			return edits;
		},
		isNew ? "relaxed" : "strict",
	);
	for (const { path } of edits) endWrite(path, began);
	if (edits.some(({ to }) => to))
		setTimeout(() => freed.forEach(removeContent), readersNeedMs);
	else await Promise.all(freed.map(removeContent));
	return edits.length > 0;
}
