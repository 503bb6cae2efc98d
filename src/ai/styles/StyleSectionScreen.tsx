/*
 * Shows the styles of one catalog section as a grid under tabs, with one tab for each section. A
 * tab's id is its section's name, so the single chosen name decides both the selected tab and the
 * tiles.
 */
import { useState } from "react";
import { StyleTile } from "../../home/styles/StyleTile.tsx";
import { titleOf, useStyles } from "../../home/styles/useStyles.ts";
import { appStrings } from "../../l10n/appStrings.ts";
import { Tabs } from "../../ui/components/Tabs.tsx";
import { AppScreenScaffold } from "../../ui/screen/AppScreenScaffold.tsx";
import { TopBar } from "../../ui/screen/TopBar.tsx";
import styles from "./StyleSectionScreen.module.css";

/** All styles of one kind, and the way to the other kinds. */
export function StyleSectionScreen({ first }: { first: string }) {
	// `first` counts only when the screen is mounted; after that the tabs alone change the choice.
	const [chosen, setChosen] = useState(first);
	const { catalog } = useStyles();
	const sections = typeof catalog === "object" ? catalog.sections : [];
	// A name that no section has, or a catalog that isn't there yet, leaves the grid empty.
	const items = sections.find(({ name }) => name === chosen)?.items ?? [];
	return (
		<AppScreenScaffold bar={<TopBar title={appStrings.styles} />}>
			<Tabs
				label={appStrings.styles}
				tabs={sections.map(({ name, metadata }) => ({
					id: name,
					label: titleOf(metadata),
				}))}
				selected={chosen}
				onSelect={setChosen}
			/>
			<div className={styles.grid}>
				{items.map((item) => (
					<StyleTile key={item.filePath} item={item} eager />
				))}
			</div>
		</AppScreenScaffold>
	);
}
