import type { OpenFile } from "../../render/openFile.ts";

/**
 * Makes a new picture of the same size; the one before stays as it is. `isWide`: its colours
 * go further than common ones.
 */
export type Retoucher<Options> = (
	photo: ImageBitmap,
	options: Options,
	openFile: OpenFile,
	isWide: boolean,
) => Promise<ImageBitmap>;
