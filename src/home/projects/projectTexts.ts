import { appLocale } from "../../l10n/appLocale.ts";
import { languageTag } from "../../l10n/locales.ts";
import type { ProjectItem } from "./projectItem.ts";

/** Its name; one without is called after the day it was made. */
export function projectLabel({ name, created }: ProjectItem): string {
	return name ?? dayText(created);
}

/** When something happened, as briefly as it can be told: "5:40 PM", "yesterday", "12/12". */
export function whenText(time: number): string {
	const startOfDay = (moment: number) => new Date(moment).setHours(0, 0, 0, 0);
	const today = startOfDay(Date.now());
	const days = Math.round((today - startOfDay(time)) / 86_400_000);
	const language = languageTag(appLocale.value);
	if (days <= 0)
		return new Intl.DateTimeFormat(language, { timeStyle: "short" }).format(
			time,
		);
	if (days > 1) return dayText(time);
	return new Intl.RelativeTimeFormat(language, { numeric: "auto" }).format(
		-days,
		"day",
	);
}

/** The month and the day, as in "12/30". */
export function dayText(time: number): string {
	return new Intl.DateTimeFormat(languageTag(appLocale.value), {
		day: "numeric",
		month: "numeric",
	}).format(time);
}
