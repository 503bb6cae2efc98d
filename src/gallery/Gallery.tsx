import { useState } from "react";
import { createRoot } from "react-dom/client";
import { setAppLocale } from "../l10n/appLocale.ts";
import { localeFromCode } from "../l10n/locales.ts";
import { IconButton } from "../ui/components/IconButton.tsx";
import { LayerHost } from "../ui/overlay/LayerHost.tsx";
import { layers } from "../ui/overlay/layerStack.ts";
import { applyThemeMode, currentThemeMode } from "../ui/theme/theme.ts";
import { Catalogs } from "./catalogs.tsx";
import { Colors, Texts } from "./colors.tsx";
import { Buttons, Inputs, Rows } from "./controls.tsx";
import styles from "./Gallery.module.css";
import { Icons } from "./icons.tsx";
import { Overlays, States, Tools } from "./screens.tsx";

/** Every shared component in its states, for whoever builds screens. */
function Gallery() {
	const [mode, setMode] = useState(currentThemeMode());
	const other = mode === "dark" ? "light" : "dark";
	return (
		<main className={styles.gallery}>
			<header className={styles.top}>
				<h1>Gallery</h1>
				<IconButton
					icon="language"
					label="Arabic or English"
					kind="tonal"
					onClick={() =>
						setAppLocale(document.dir === "rtl" ? "en" : "ar").then(() =>
							setMode(currentThemeMode()),
						)
					}
				/>
				<IconButton
					icon={other === "dark" ? "dark" : "sun"}
					label={other}
					kind="tonal"
					onClick={() => {
						applyThemeMode(other);
						setMode(other);
					}}
				/>
			</header>
			<div className={styles.sections}>
				<Buttons />
				<Tools />
				<Catalogs />
				<Overlays />
				<Inputs />
				<Rows />
				<States />
				<Texts />
				<Colors />
			</div>
			<Icons />
		</main>
	);
}

/** `/gallery?theme=light&locale=ar` opens it in that look. */
export async function showGallery(root: HTMLElement): Promise<void> {
	const wishes = new URLSearchParams(location.search);
	applyThemeMode(wishes.get("theme") === "light" ? "light" : "dark");
	await setAppLocale(localeFromCode(wishes.get("locale") ?? "en") ?? "en");
	document.getElementById("splash")?.remove();
	layers.connect();
	layers.showFirst({ content: <Gallery /> });
	createRoot(root).render(<LayerHost />);
}
