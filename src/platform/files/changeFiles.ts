import { removeContent } from "./fileContents.ts";
import { editTable, type TableEdit, type TableReader } from "./fileTable.ts";
import { endWrite, isOvertaken } from "./writeOrder.ts";

/** Whoever has just opened a file that is then replaced can finish reading it. */
const readersNeedMs = 10_000;

/**
 * Makes the planned edits, all or none, except for paths that something begun
 * later has changed; frees the space that no file uses any more. Answers
 * whether anything was changed.
 */
export async function changeFiles(
	began: number,
	plan: (reader: TableReader) => Promise<TableEdit[]> | TableEdit[],
): Promise<boolean> {
	let edits: TableEdit[] = [];
	const freed = await editTable(async (reader) => {
		edits = (await plan(reader)).filter(
			({ path }) => !isOvertaken(path, began),
		);
		return edits;
	});
	for (const { path } of edits) endWrite(path, began);
	if (edits.some(({ to }) => to))
		setTimeout(() => freed.forEach(removeContent), readersNeedMs);
	else await Promise.all(freed.map(removeContent));
	return edits.length > 0;
}
