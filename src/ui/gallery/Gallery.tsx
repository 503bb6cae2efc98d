import { useState } from "react";
import { createRoot } from "react-dom/client";
import { IconButton } from "../components/IconButton.tsx";
import { applyThemeMode, type ThemeMode } from "../theme/theme.ts";
import { Colors, Texts } from "./colors.tsx";
import { Buttons, Inputs, Rows } from "./controls.tsx";
import styles from "./Gallery.module.css";
import { Icons } from "./icons.tsx";

/** Every shared component in its states, for whoever builds screens. */
function Gallery() {
	const [mode, setMode] = useState<ThemeMode>("dark");
	const other = mode === "dark" ? "light" : "dark";
	return (
		<main className={styles.gallery}>
			<header className={styles.top}>
				<h1>Gallery</h1>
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
				<Inputs />
				<Rows />
				<Texts />
				<Colors />
			</div>
			<Icons />
		</main>
	);
}

export function showGallery(root: HTMLElement): void {
	document.getElementById("splash")?.remove();
	createRoot(root).render(<Gallery />);
}
