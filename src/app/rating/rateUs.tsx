import { shareApp } from "../../home/shareApp.ts";
import { appName } from "../../l10n/appName.ts";
import { appStrings } from "../../l10n/appStrings.ts";
import { resultsGiven } from "../../media/gallery/resultsGiven.ts";
import { showFeedbackDialog } from "../../people/feedback.tsx";
import { logAnalyticsEvent } from "../../platform/analytics/logAnalyticsEvent.ts";
import {
	runtimeStore,
	userPreferences,
} from "../../platform/preferences/stores.ts";
import { showAppDialog } from "../../ui/overlay/dialogs.ts";
import { showTwoActionDialog } from "../../ui/overlay/questions.tsx";
import type { Concern } from "../speakUp.ts";
import { mostStars, RateDialog, type Rating } from "./RateDialog.tsx";
import { readComment } from "./userComments.ts";

const askedKey = "lastRatedTime";
const answeredKey = "ratingAnswered";
const pauseMs = 30 * 24 * 3600_000;

/** Asks how the user likes the app, after they have saved or shared what they made with it. */
export const rateUs: Concern = {
	isDue() {
		if (!resultsGiven.changes) return false;
		if (userPreferences.getBoolPreference(answeredKey)) return false;
		const askedAt = runtimeStore.getDateTimePreference(askedKey)?.getTime();
		return Date.now() - (askedAt ?? 0) > pauseMs;
	},
	say: askForRating,
};

/** Lets the user rate the app. There is no store that would ask: the makers hear what is missing. */
export async function askForRating(): Promise<void> {
	logAnalyticsEvent("rateus_dlg_show");
	const comment = await readComment();
	const rating = await showAppDialog<Rating>(<RateDialog comment={comment} />);
	await runtimeStore.setDateTimePreference(askedKey, new Date());
	if (rating === "later") return logAnalyticsEvent("rateus_later_tap");
	// Closing it is an answer, too.
	await userPreferences.setBoolPreference(answeredKey, true);
	if (!rating) return;
	logAnalyticsEvent("rateus_stars_pick", { rating });
	if (rating < 4)
		return showFeedbackDialog({
			title: appStrings.whatIsMissing,
			opening: `${"★".repeat(rating)}${"☆".repeat(mostStars - rating)}\n`,
		});
	const shares = await showTwoActionDialog({
		title: appStrings.thankYou,
		message: appStrings.tellOthersQuestion({ appName }),
		confirmLabel: appStrings.share,
		dismissLabel: appStrings.notNow,
	});
	if (shares) shareApp();
}
