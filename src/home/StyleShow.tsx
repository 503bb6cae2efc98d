import { lazy, Suspense } from "react";
import { appStrings } from "../l10n/appStrings.ts";
import { logAnalyticsEvent } from "../platform/analytics/logAnalyticsEvent.ts";
import { logWarning } from "../platform/log/appLog.ts";
import { navigateToRoute } from "../ui/routes/routes.tsx";
import { HomeSection } from "./HomeSection.tsx";
import styles from "./StyleShow.module.css";

const StylesAtHome = lazy(() =>
	import("./styles/StylesAtHome.tsx").catch((error) => {
		logWarning("Home can't show styles", error);
		return { default: () => null };
	}),
);

/** What films can be drawn in, and the way to the page that shows all of it. */
export const StyleShow = () => (
	<HomeSection
		title={appStrings.styles}
		onSeeAll={() => {
			logAnalyticsEvent("home_aivid_tap", { source: "section" });
			void navigateToRoute("page_init_aivideofilter");
		}}
	>
		<div className={styles.row}>
			<Suspense>
				<StylesAtHome />
			</Suspense>
		</div>
	</HomeSection>
);
