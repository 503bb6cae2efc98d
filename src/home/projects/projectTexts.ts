import { appLocale } from "../../l10n/appLocale.ts";
import { languageTag } from "../../l10n/locales.ts";
import type { ProjectItem } from "./projectItem.ts";

/** Its name; one without is called after the day it was made. */
export function projectLabel({ name, created }: ProjectItem): string {
	return name ?? dayText(created);
}

/** The month and the day, as in "12/30". */
export function dayText(time: number): string {
	return new Intl.DateTimeFormat(languageTag(appLocale.value), {
		day: "numeric",
		month: "numeric",
	}).format(time);
}
