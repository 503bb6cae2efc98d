/*
 * Draws the settings as cards of rows, with the small print and the app's version beneath. It
 * holds no state of its own: values are read during the render, and the two store subscriptions
 * bring about a new render when something changes. Taps go straight to helpers that open a page, a
 * dialog or an outside address, and the longer changes, language and appearance, run through
 * processUi.
 */
import { version } from "../../../package.json";
import type { PageName } from "../../../protocol/pages.ts";
import { AccountRow } from "../../account/AccountRow.tsx";
import { getRemoteConfigString } from "../../backend/remoteConfig/remoteConfig.ts";
import { shareApp } from "../../home/shareApp.ts";
import { appName } from "../../l10n/appName.ts";
import { appStrings } from "../../l10n/appStrings.ts";
import { showFeedbackDialog } from "../../people/feedback.tsx";
import { ProfileRow } from "../../people/ProfileRow.tsx";
import { logAnalyticsEvent } from "../../platform/analytics/logAnalyticsEvent.ts";
import { launchExternalUrl } from "../../platform/launchExternalUrl.ts";
import {
	runtimeStore,
	userPreferences,
} from "../../platform/preferences/stores.ts";
import { paidThings } from "../../store/paidThings.ts";
import { isSelling } from "../../store/plan/premium.ts";
import { RewardBanner, StoreRows } from "../../store/StoreRows.tsx";
import { DarkModeToggle } from "../../ui/components/DarkModeToggle.tsx";
import { ListRow } from "../../ui/components/ListRow.tsx";
import { processUi } from "../../ui/process/processUi.ts";
import { openPage, pageTitle } from "../../ui/routes/openPage.ts";
import { AppScreenScaffold } from "../../ui/screen/AppScreenScaffold.tsx";
import { TopBar } from "../../ui/screen/TopBar.tsx";
import { useLogScreen } from "../../ui/screen/useLogScreen.ts";
import { useNotifier } from "../../ui/useNotifier.ts";
import { isDarkModeSetting, switchAppearance } from "../appearance.ts";
import { chooseLanguage, currentLanguageLabel } from "../language.tsx";
import { NoticesRow } from "../notices/NoticesRow.tsx";
import { askForRating } from "../rating/rateUs.tsx";
import { UsageRow } from "../usage/UsageRow.tsx";
import styles from "./SettingsScreen.module.css";

/**
 * A function and not a constant, so that isSelling() is asked at each render: three pages while it
 * holds, two otherwise. The names are also the React keys of the buttons, so none may appear
 * twice.
 */
const smallPrint = (): PageName[] => [
	"terms-of-use",
	"privacy-policy",
	...(isSelling() ? (["refund-policy"] as const) : []),
];

/** What the user can set, and what the app owes to others. */
export default function SettingsScreen() {
	// Plain calls such as isDarkModeSetting() and currentLanguageLabel() can't tell React of a
	// change. Listening here is what gets them read again.
	useNotifier(userPreferences);
	// What the server offers is known a moment after the start.
	useNotifier(runtimeStore);
	useLogScreen("set_init");
	// Read during the render, so that an address which arrives later can still bring up its row.
	// Without any text here the row for the website is left out.
	const website = getRemoteConfigString("websiteUrl", "");
	return (
		<AppScreenScaffold
			narrow
			hideBarOnScroll
			bar={<TopBar title={appStrings.settings} />}
		>
			<div className={styles.page}>
				<RewardBanner />
				<section className={styles.card}>
					<AccountRow paidThings={paidThings} />
					<ProfileRow />
					<StoreRows />
				</section>
				<section className={styles.card}>
					<ListRow
						icon="dark"
						title={appStrings.appearance}
						trailing={
							<DarkModeToggle
								label={appStrings.darkMode}
								dark={isDarkModeSetting()}
								onChange={() => processUi(switchAppearance)}
							/>
						}
					/>
					<ListRow
						icon="language"
						title={appStrings.language}
						trailing={currentLanguageLabel()}
						leads
						onClick={() => processUi(chooseLanguage)}
					/>
					<NoticesRow />
					<UsageRow />
				</section>
				<section className={styles.card}>
					<ListRow
						icon="help"
						title={appStrings.help}
						leads
						onClick={() => openPage("help")}
					/>
					<ListRow
						icon="feedback"
						title={appStrings.feedback}
						leads
						onClick={() => {
							// Logged before the dialog opens, so the tap counts even if the user
							// then sends nothing.
							logAnalyticsEvent("set_fback_tap");
							// Nothing here depends on the answer, so the promise is left to run by
							// itself.
							void showFeedbackDialog();
						}}
					/>
					<ListRow
						icon="star"
						title={appStrings.rateUs}
						onClick={() => {
							// Counts the wish to rate, whether or not a rating follows.
							logAnalyticsEvent("set_rate_tap");
							void askForRating();
						}}
					/>
					<ListRow
						icon="shareButton"
						title={appStrings.shareApp({ appName })}
						onClick={() => {
							// This too is a count of taps and says nothing of whether something
							// was shared.
							logAnalyticsEvent("set_share_tap");
							shareApp();
						}}
					/>
					{website && (
						<ListRow
							icon="website"
							title={appStrings.website}
							leads
							onClick={() => {
								logAnalyticsEvent("set_web_tap");
								// The check around this row has ruled out an empty text. The
								// handler uses the address of the render that drew it.
								launchExternalUrl(website);
							}}
						/>
					)}
					<ListRow
						icon="info"
						title={appStrings.openSourceLicenses}
						leads
						onClick={() =>
							launchExternalUrl(new URL("/licences.txt", location.href).href)
						}
					/>
				</section>
				<p className={styles.smallPrint}>
					{smallPrint().map((name) => (
						<button key={name} type="button" onClick={() => openPage(name)}>
							{pageTitle(name)}
						</button>
					))}
				</p>
				<p className={styles.version}>
					{appStrings.appVersion({ appName, version })}
				</p>
			</div>
		</AppScreenScaffold>
	);
}
