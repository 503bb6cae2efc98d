import { type ReactNode, useState } from "react";
import { CatalogPanel } from "../../../../content/catalog/CatalogPanel.tsx";
import type { OnChoose } from "../../../../content/catalog/catalogChoice.ts";
import { itemId } from "../../../../content/catalog/catalogItem.ts";
import type { MediaItem } from "../../../../content/catalog/contentData.ts";
import { useCatalog } from "../../../../content/catalog/useCatalog.ts";
import { appStrings } from "../../../../l10n/appStrings.ts";
import { localizedValueForLocale } from "../../../../l10n/localizedValue.ts";
import { Tabs } from "../../../../ui/components/Tabs.tsx";
import { FontSample } from "./FontSample.tsx";
import styles from "./TextPanel.module.css";
import { textFonts } from "./textCatalogs.ts";

interface TextLooksProps {
	/** What the ways to move are called, their catalog, and the one that holds now. */
	label: string;
	path: string;
	chosen: string;
	onChoose: OnChoose;
	font: string | undefined;
	onChooseFont: (font: string | undefined) => void;
	/** What comes before them, on a tab of its own. */
	words?: ReactNode;
}

const wordsTab = "words";
const stylesTab = "styles";

/** How words look: the ways in which they move, and fonts. */
export function TextLooks({
	label,
	path,
	chosen,
	onChoose,
	font,
	onChooseFont,
	words,
}: TextLooksProps) {
	const [tab, setTab] = useState(words ? wordsTab : stylesTab);
	const { catalog } = useCatalog(textFonts, undefined);
	const fontSections =
		typeof catalog === "object"
			? catalog.sections.filter(({ items }) => items.some(isFont))
			: [];
	return (
		<div className={styles.choices}>
			<div className={styles.tabs}>
				<Tabs
					label={appStrings.text}
					tabs={[
						...(words ? [{ id: wordsTab, label: appStrings.text }] : []),
						{ id: stylesTab, label },
						...fontSections.map(({ name, metadata }) => ({
							id: name,
							label:
								(metadata.title && localizedValueForLocale(metadata.title)) ||
								name,
						})),
					]}
					selected={tab}
					onSelect={setTab}
				/>
			</div>
			{tab === wordsTab ? (
				words
			) : tab === stylesTab ? (
				<CatalogPanel
					key={stylesTab}
					layout="grid"
					label={label}
					path={path}
					chosen={chosen}
					onChoose={onChoose}
				/>
			) : (
				<CatalogPanel
					key={tab}
					layout="grid"
					label={appStrings.fonts}
					path={textFonts}
					sections={[tab]}
					chosen={font}
					onChoose={(item) => onChooseFont(item && itemId(item))}
					Preview={FontSample}
				/>
			)}
		</div>
	);
}

const isFont = ({ metadata }: MediaItem) =>
	metadata.attachments?.[0]?.startsWith("font:") ?? false;
