/*
 * Lists the catalog's sections as rows of tiles, each with a way to a screen of that section
 * alone. `useStyles` gives the sections or the word "failed", which brings a retry in their place;
 * in any other state only the bar is there. The tile for wishes ends the list, so it too needs a
 * loaded catalog.
 */
import { LoadFailed } from "../../content/catalog/LoadFailed.tsx";
import { HomeSection } from "../../home/HomeSection.tsx";
import { StyleRow } from "../../home/styles/StyleRow.tsx";
import { titleOf, useStyles } from "../../home/styles/useStyles.ts";
import { WishTile } from "../../home/styles/WishTile.tsx";
import { appStrings } from "../../l10n/appStrings.ts";
import { logAnalyticsEvent } from "../../platform/analytics/logAnalyticsEvent.ts";
import { showScreen } from "../../ui/overlay/dialogs.ts";
import { AppScreenScaffold } from "../../ui/screen/AppScreenScaffold.tsx";
import { TopBar } from "../../ui/screen/TopBar.tsx";
import { useLogScreen } from "../../ui/screen/useLogScreen.ts";
import { StyleSectionScreen } from "./StyleSectionScreen.tsx";
import styles from "./StylesScreen.module.css";

/** All styles, each as it moves; a tap shows a film or photo of the user's in one. */
export default function StylesScreen() {
	const { catalog, retry, canWish } = useStyles();
	useLogScreen("aivid_init");
	return (
		<AppScreenScaffold bar={<TopBar title={appStrings.styles} />}>
			{catalog === "failed" && <LoadFailed onRetry={retry} />}
			{typeof catalog === "object" && (
				<div className={styles.sections}>
					{catalog.sections.map(({ name, metadata, items }) => (
						<div key={name} className={styles.section}>
							<HomeSection
								title={titleOf(metadata)}
								onSeeAll={() => {
									// The same name goes to the event and to the next screen,
									// whose tabs have section names as ids, so this section's tab
									// is selected there at first.
									logAnalyticsEvent("ps_all_tap", { category: name });
									void showScreen(<StyleSectionScreen first={name} />);
								}}
							>
								<StyleRow items={items} eager />
							</HomeSection>
						</div>
					))}
					{canWish && (
						<div className={styles.wish}>
							<WishTile />
						</div>
					)}
				</div>
			)}
		</AppScreenScaffold>
	);
}
