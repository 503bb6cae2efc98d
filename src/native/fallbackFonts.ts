import { fontFile } from "../backend/storage/fontFile.ts";

/** For texts whose own font knows only Latin letters. */
export const fallbackFonts = [
	"NotoSans-Regular",
	"NotoSansArabic-Regular",
	"NotoSansDevanagari-Regular",
	"NotoSansHebrew-Regular",
	"NotoSansThai-Regular",
	"MPLUS1p-Regular",
	...["Cairo", "Rubik", "Baloo2", "Kanit", "MPLUSRounded1c"],
	...["NotoSans-Bold", "NotoSansKR", "NotoSansKRRare"],
	...["NotoSansSC", "NotoSansSCRare", "NotoSansTC", "NotoSansTCRare"],
	"MPLUSRounded1cRare",
].map(fontFile);
