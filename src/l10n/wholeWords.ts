import { appLocale } from "./appLocale.ts";

/**
 * Thai has no spaces between words: browsers look for them in a dictionary. These words it
 * lacks, or takes for pieces of their neighbours, and tears them at the end of a line.
 */
const thaiWords =
	"โปรเจกต์ แพ็กเกจ ฟิลเตอร์ สติกเกอร์ พรอมต์ ทรานซิชัน เลย์เอาต์ แท็บ หนึ่ง แสดง บันทึก ประมวลผล เผยแพร่ คอนทราสต์ รีทัช สิทธิ เครือข่าย บิตเรต อัปเกรด โอเพนซอร์ส อีโมจิ ค้นหา ข้อกำหนด สักครู่".split(
		" ",
	);

const known = new RegExp(`([ก-๛]?)(${thaiWords.join("|")})(?=([ก-๛]?))`, "g");

const joiner = "\u2060";
const mayBreak = "\u200b";

/** The text with marks, which nobody sees, that keep its words whole where lines end. */
export function keepWordsWhole(text: string): string {
	if (appLocale.value !== "th") return text;
	const parts = new Intl.Segmenter("th", { granularity: "word" });
	return text.replace(known, (_, before, word, after) => {
		const whole = Array.from(parts.segment(word), (part) => part.segment);
		return `${before && before + mayBreak}${whole.join(joiner)}${after && mayBreak}`;
	});
}
