import { appLocale, setAppLocale } from "../l10n/appLocale.ts";
import { appStrings } from "../l10n/appStrings.ts";
import { type LocaleCode, languageChoices } from "../l10n/locales.ts";
import { logAnalyticsEvent } from "../platform/analytics/logAnalyticsEvent.ts";
import { userPreferences } from "../platform/preferences/stores.ts";
import { ListRow } from "../ui/components/ListRow.tsx";
import { showSheet } from "../ui/overlay/dialogs.ts";

/** The language in use, by its own name. */
export function currentLanguageLabel(): string {
	return languageChoices.get(appLocale.value) ?? appLocale.value;
}

/** Lets the user choose a language and shows the whole app in it. */
export async function chooseLanguage(): Promise<void> {
	const locale = await showLanguageSheet();
	if (!locale) return;
	await setAppLocale(locale);
	logAnalyticsEvent("set_lang_change", { language: locale.split("_")[0] });
	await userPreferences.setStringPreference("selectedLocale", locale);
}

function showLanguageSheet(): Promise<LocaleCode | undefined> {
	return showSheet<LocaleCode>(
		(close) => (
			<>
				{[...languageChoices].map(([locale, name]) => (
					<ListRow
						key={locale}
						title={name}
						selected={locale === appLocale.value}
						onClick={() => close(locale)}
					/>
				))}
			</>
		),
		{ label: appStrings.language },
	);
}
