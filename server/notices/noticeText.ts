/*
 * Turns a notice into the one text that a phone shows, out of translations that are all loaded at
 * the start.
 */
import { inLanguage } from "../mail/inLanguage.ts";
import type { Notice } from "./notice.ts";

/** What a phone shows. */
export type NoticeTexts = Record<Notice["kind"], string>;

const translations = import.meta.glob<NoticeTexts>("./texts/*.ts", {
	import: "default",
	eager: true,
});

export function noticeText(notice: Notice, language: string): string {
	const text = inLanguage(translations, language)[notice.kind];
	if (!("credits" in notice)) return text;
	// 1000 becomes 1.000 for `de` and 1,000 for `en`.
	const credits = new Intl.NumberFormat(language).format(notice.credits);
	return text.replace("{credits}", credits);
}
