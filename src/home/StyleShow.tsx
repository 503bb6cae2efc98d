import { lazy, Suspense } from "react";
import { appStrings } from "../l10n/appStrings.ts";
import { logWarning } from "../platform/log/appLog.ts";
import { Button } from "../ui/components/Button.tsx";
import { navigateToRoute } from "../ui/routes/routes.tsx";
import styles from "./StyleShow.module.css";

const StylesAtHome = lazy(() =>
	import("./styles/StylesAtHome.tsx").catch((error) => {
		logWarning("Home can't show styles", error);
		return { default: () => null };
	}),
);

/** What films can be drawn in, and the way to the page that shows all of it. */
export const StyleShow = () => (
	<section className={styles.show}>
		<header>
			<h2>{appStrings.styles}</h2>
			<Button
				kind="plain"
				size="small"
				onClick={() => navigateToRoute("page_init_aivideofilter")}
			>
				{appStrings.seeAll}
			</Button>
		</header>
		<div className={styles.row}>
			<Suspense>
				<StylesAtHome />
			</Suspense>
		</div>
	</section>
);
