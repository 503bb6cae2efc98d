import { userPreferences } from "../../../platform/preferences/stores.ts";
import { needsPro, opensWithPro } from "../../../store/paywall/opensWithPro.ts";
import { askForQuality } from "../../../store/paywall/QualitySheet.tsx";
import {
	type ExportSettings,
	exportResolutions,
} from "../session/exportSettings.ts";
import { suggestedBitrates } from "./exportChoices.ts";

type Resolution = ExportSettings["resolution"];

const free: Resolution = "p480";
const reducedKey = "savesFilmsReduced";

/** Whether the user would have to have Pro for it. */
export const isPaid = (resolution: Resolution) =>
	resolution !== free && needsPro();

const reduced = (settings: ExportSettings): ExportSettings => ({
	...settings,
	resolution: free,
	bitrate: suggestedBitrates[free],
});

/** Whoever has once chosen to do without Pro is not asked with each film. */
export function withinHabit(settings: ExportSettings): ExportSettings {
	const isReduced = userPreferences.getBoolPreference(reducedKey);
	return isReduced && isPaid(settings.resolution)
		? reduced(settings)
		: settings;
}

/** The settings as the user can have them; nothing when they'd rather look at them again. */
export async function settleQuality(
	settings: ExportSettings,
	offered: readonly Resolution[],
): Promise<ExportSettings | undefined> {
	if (!isPaid(settings.resolution)) return settings;
	const answer = await askForQuality({
		free: exportResolutions[free].label,
		paid: offered.filter(isPaid).map((each) => exportResolutions[each].label),
	});
	if (answer === "upgrade")
		return (await opensWithPro("video_export")) ? settings : undefined;
	if (!answer) return undefined;
	await userPreferences.setBoolPreference(reducedKey, true);
	return reduced(settings);
}
