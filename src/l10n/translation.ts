import type { en } from "./en.ts";

export type MessageKey = keyof typeof en;

/** A text that depends on a count; a language without a form uses `other`. */
export type PluralForms = Partial<
	Record<Exclude<Intl.LDMLPluralRule, "other">, string>
> & { other: string };

export type Message = string | PluralForms;

/** What a language has; the rest is shown in English. */
export type Translation = { [Key in MessageKey]?: Message };
