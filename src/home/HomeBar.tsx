import { navigateToRoute } from "../app/routes.tsx";
import { appStrings } from "../l10n/appStrings.ts";
import { IconButton } from "../ui/components/IconButton.tsx";
import { Logo } from "../ui/components/Logo.tsx";
import styles from "./HomeBar.module.css";

/** Above home: the settings and the app's name. */
export function HomeBar() {
	return (
		<header className={styles.bar}>
			<IconButton
				icon="menu"
				label={appStrings.settings}
				onClick={() => navigateToRoute("page_settings")}
			/>
			<h1>
				<Logo height={28} />
			</h1>
			<span />
		</header>
	);
}
