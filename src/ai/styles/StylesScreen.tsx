import { LoadFailed } from "../../content/catalog/LoadFailed.tsx";
import { useCatalog } from "../../content/catalog/useCatalog.ts";
import { StyleRow } from "../../home/styles/StyleRow.tsx";
import { appStrings } from "../../l10n/appStrings.ts";
import { localizedValueForLocale } from "../../l10n/localizedValue.ts";
import { drawnSections, styleCatalog } from "../../media/style/restyleMedia.ts";
import { AppScreenScaffold } from "../../ui/screen/AppScreenScaffold.tsx";
import { TopBar } from "../../ui/screen/TopBar.tsx";
import { useLogScreen } from "../../ui/screen/useLogScreen.ts";
import styles from "./StylesScreen.module.css";

/** All styles, each as it moves; a tap shows a film or photo of the user's in one. */
export default function StylesScreen() {
	const { catalog, retry } = useCatalog(styleCatalog, drawnSections);
	useLogScreen("aivid_init");
	return (
		<AppScreenScaffold bar={<TopBar title={appStrings.styles} />}>
			{catalog === "failed" && <LoadFailed onRetry={retry} />}
			{typeof catalog === "object" && (
				<div className={styles.sections}>
					{catalog.sections.map(({ name, metadata, items }) => (
						<section key={name} className={styles.section}>
							<h2>{localizedValueForLocale(metadata.title ?? {})}</h2>
							<StyleRow items={items} eager />
						</section>
					))}
				</div>
			)}
		</AppScreenScaffold>
	);
}
