/*
 * Draws the settings row from the browser's permission and the stored choice, both read at each
 * render, and redraws on news from the preferences or the remote config. A change of the switch
 * runs as a process, which reports a refusal by a toast.
 */
import { remoteConfigConfigured } from "../../backend/remoteConfig/remoteConfig.ts";
import { appStrings } from "../../l10n/appStrings.ts";
import { userPreferences } from "../../platform/preferences/stores.ts";
import { ListRow } from "../../ui/components/ListRow.tsx";
import { Switch } from "../../ui/components/Switch.tsx";
import { showErrorToast } from "../../ui/overlay/toasts.ts";
import { neverCovers, processUi } from "../../ui/process/processUi.ts";
import { useNotifier } from "../../ui/useNotifier.ts";
import { canNotify, isNotified, setNotices } from "./phoneNotices.ts";

/** The settings' switch for notices; nothing where the browser has none. */
export function NoticesRow() {
	// Both hooks stand before the early return because React needs the same hooks in each render.
	useNotifier(userPreferences);
	useNotifier(remoteConfigConfigured);
	if (!canNotify()) return null;
	// Some browsers have no Notification global, and reading it there would throw; hence the check
	// comes first.
	const isBlocked = Notification.permission === "denied";
	return (
		<ListRow
			icon="bell"
			title={appStrings.notifications}
			subtitle={isBlocked && appStrings.notificationsBlocked}
			trailing={
				<Switch
					label={appStrings.notifications}
					on={isNotified()}
					disabled={isBlocked}
					onChange={(wanted) =>
						processUi(
							async () => {
								if (!(await setNotices(wanted)))
									void showErrorToast(appStrings.notificationsBlocked);
							},
							{ delay: neverCovers },
						)
					}
				/>
			}
		/>
	);
}
