import { writeFile } from "node:fs/promises";
import { join } from "node:path";
import shipped from "../store/store.json?raw";

/** Has the eraser cost a credit, for which the app that we ship asks nothing. */
export async function priceEraser(folder: string): Promise<void> {
	const file = JSON.parse(shipped);
	file.tools.eraser = 1;
	await writeFile(join(folder, "store.json"), JSON.stringify(file));
}
