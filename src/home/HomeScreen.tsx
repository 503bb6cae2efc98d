import logo from "../../content/logo/klipora.svg";
import { isDarkModeSetting, switchAppearance } from "../app/appearance.ts";
import type { AppPage } from "../app/appPage.ts";
import { chooseLanguage, currentLanguageLabel } from "../app/language.tsx";
import { processUi } from "../app/processUi.ts";
import { isRouteRegistered, navigateToRoute } from "../app/routes.tsx";
import { appStrings } from "../l10n/appStrings.ts";
import { userPreferences } from "../platform/preferences/stores.ts";
import { ListRow } from "../ui/components/ListRow.tsx";
import { Switch } from "../ui/components/Switch.tsx";
import { useNotifier } from "../ui/useNotifier.ts";
import styles from "./HomeScreen.module.css";
import { editPickedMedia } from "./picker/editPickedMedia.ts";

/** Where the app rests: the ways into its parts. */
export default function HomeScreen() {
	useNotifier(userPreferences);
	const entries: [AppPage, string][] = [
		["page_browse_templates", appStrings.templates],
		["page_settings", appStrings.settings],
	];
	return (
		<main className={styles.home}>
			<header className={styles.brand}>
				<img src={logo} alt="" width={72} height={72} />
				<h1>Klipora</h1>
			</header>
			<div className={styles.card}>
				<ListRow
					icon="editVideo"
					title={appStrings.videoEditor}
					leads
					onClick={editPickedMedia}
				/>
				{entries
					.filter(([route]) => isRouteRegistered(route))
					.map(([route, title]) => (
						<ListRow
							key={route}
							title={title}
							leads
							onClick={() => processUi(() => navigateToRoute(route))}
						/>
					))}
				<ListRow
					icon="dark"
					title={appStrings.appearance}
					trailing={
						<Switch
							label={appStrings.appearance}
							on={isDarkModeSetting()}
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
			</div>
		</main>
	);
}
