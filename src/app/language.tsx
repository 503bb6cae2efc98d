import { takeLinkedLanguage } from "../account/appLink.ts";
import { appLocale, setAppLocale } from "../l10n/appLocale.ts";
import { appStrings } from "../l10n/appStrings.ts";
import {
	type LocaleCode,
	languageChoices,
	languageTag,
	selectedLocaleCode,
} from "../l10n/locales.ts";
import { logAnalyticsEvent } from "../platform/analytics/logAnalyticsEvent.ts";
import { logWarning } from "../platform/log/appLog.ts";
import { userPreferences } from "../platform/preferences/stores.ts";
import { ListRow } from "../ui/components/ListRow.tsx";
import { showSheet } from "../ui/overlay/dialogs.ts";

/** Shows the app in the chosen language, from now on; else in that of the device. */
export async function followLanguage(): Promise<void> {
	// The tour, which comes before what a link is for, is in its language, too.
	await takeLinkedLanguage(location.href).catch((error) =>
		logWarning("A link's language can't be kept", error),
	);
	const apply = async () => {
		const chosen = userPreferences.getStringPreference("selectedLocale");
		const locale = selectedLocaleCode(chosen);
		if (locale !== appLocale.value) await setAppLocale(locale);
	};
	userPreferences.listen(() => void apply());
	await apply();
}

/** The language in use, by its own name. */
export function currentLanguageLabel(): string {
	const locale = appLocale.value;
	// Hebrew and Thai aren't in the list, but phones ask for them.
	return languageChoices.get(locale) ?? ownNameOf(locale);
}

function ownNameOf(locale: LocaleCode): string {
	const names = new Intl.DisplayNames(locale, { type: "language" });
	return names.of(locale) ?? locale;
}

/** Lets the user choose a language and shows the whole app in it. */
export async function chooseLanguage(): Promise<void> {
	const locale = await showLanguageSheet();
	if (!locale) return;
	await setAppLocale(locale);
	await userPreferences.setStringPreference("selectedLocale", locale);
	logAnalyticsEvent("set_lang_change", { language: locale.split("_")[0] });
}

function startAtCurrent(list: HTMLElement | null): void {
	const current = list?.querySelector<HTMLElement>("[aria-current]");
	current?.scrollIntoView({ block: "center" });
	current?.focus({ preventScroll: true });
}

function showLanguageSheet(): Promise<LocaleCode | undefined> {
	return showSheet<LocaleCode>(
		(close) => (
			<div ref={startAtCurrent}>
				{[...languageChoices].map(([locale, name]) => (
					<ListRow
						key={locale}
						title={<span lang={languageTag(locale)}>{name}</span>}
						selected={locale === appLocale.value}
						onClick={() => close(locale)}
					/>
				))}
			</div>
		),
		{ label: appStrings.language },
	);
}
