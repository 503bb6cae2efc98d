/*
 * Draws the row with which sharing usage is switched on and off. The switch keeps no state of its
 * own here: it is on while usagePhone() gives something, and a change goes through
 * setUsageConsent.
 */
import { appStrings } from "../../l10n/appStrings.ts";
import { userPreferences } from "../../platform/preferences/stores.ts";
import { ListRow } from "../../ui/components/ListRow.tsx";
import { Switch } from "../../ui/components/Switch.tsx";
import { processUi } from "../../ui/process/processUi.ts";
import { useNotifier } from "../../ui/useNotifier.ts";
import { setUsageConsent, usagePhone } from "./usageConsent.ts";
import { receiversInWords } from "./usageQuestion.ts";

/** The settings' switch for what the makers may know. */
export function UsageRow() {
	// Draws the row anew when preferences change; usagePhone() is only read while drawing.
	useNotifier(userPreferences);
	return (
		<ListRow
			icon="shield"
			title={appStrings.shareUsage}
			subtitle={`${appStrings.shareUsageHint} · ${receiversInWords()}`}
			trailing={
				<Switch
					label={appStrings.shareUsage}
					on={usagePhone() !== undefined}
					onChange={(agrees) => processUi(() => setUsageConsent(agrees))}
				/>
			}
		/>
	);
}
