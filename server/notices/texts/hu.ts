/*
 * Hungarian sentences for the notices that phones get; the noun after {credits} stays singular
 * whatever the number.
 */
import type { NoticeTexts } from "../noticeText.ts";

export default {
	jobDone: "Elkészült, amit kértél!",
	jobFailed: "Nem sikerült befejezni, amit kértél",
	friend: "Egy barátod {credits} kreditet hozott neked",
	approved: "A sablonodat most már mindenki látja",
	rejected: "A sablonod nem jelent meg",
} satisfies NoticeTexts;
