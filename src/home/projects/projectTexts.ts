import { appLocale } from "../../l10n/appLocale.ts";
import { regionalTag } from "../../l10n/locales.ts";
import type { ProjectItem } from "./projectItem.ts";

/** Its name; one without is called after the day of its last edit. */
export function projectLabel({ name, edited }: ProjectItem): string {
	return name ?? dayText(edited);
}

/** The month and the day, as in "12/30" or "30/12". */
export const dayText = (time: number) =>
	formatted(time, { day: "numeric", month: "numeric" });

/** By which the works of one day are told apart, as in "3:40 PM". */
export const clockText = (time: number) =>
	formatted(time, { hour: "numeric", minute: "2-digit" });

function formatted(time: number, parts: Intl.DateTimeFormatOptions): string {
	const language = regionalTag(appLocale.value);
	// All numbers of the app have the same digits.
	const all = { ...parts, numberingSystem: "latn" };
	return new Intl.DateTimeFormat(language, all).format(time);
}
