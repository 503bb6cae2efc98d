import {
	type CSSProperties,
	useCallback,
	useEffect,
	useEffectEvent,
	useState,
} from "react";
import { appStrings } from "../../l10n/appStrings.ts";
import { localizedValueForLocale } from "../../l10n/localizedValue.ts";
import {
	SliderRow,
	type SliderRowProps,
} from "../../ui/components/SliderRow.tsx";
import { Tabs } from "../../ui/components/Tabs.tsx";
import { useValue } from "../../ui/useNotifier.ts";
import styles from "./CatalogPanel.module.css";
import { CatalogTile, type ItemPreview, NoneTile } from "./CatalogTile.tsx";
import { CatalogChoice, type OnChoose } from "./catalogChoice.ts";
import { itemId } from "./catalogItem.ts";
import type { MediaItem } from "./contentData.ts";
import { LoadFailed } from "./LoadFailed.tsx";
import type { CatalogSection } from "./readCatalog.ts";
import { Tiles } from "./Tiles.tsx";
import { useCatalog } from "./useCatalog.ts";
import { useSectionScroll } from "./useSectionScroll.ts";

const strengthRange = { min: 0, max: 100, neutral: 100, unit: "%" } as const;

/** No row on a phone shows more. */
const firstTiles = 5;

interface CatalogPanelProps {
	/** What is chosen here, for screen readers. */
	label: string;
	/** The catalog's file. */
	path: string;
	/** Only these of its sections, in this order. */
	sections?: readonly string[];
	/** Only what was searched for, of all sections together. */
	found?: (item: MediaItem) => boolean;
	/** The id of what holds now (see `itemId`); nothing stands for "none". */
	chosen: string | undefined;
	/** Whether one may choose nothing, where the catalog allows it. */
	hasNone?: boolean;
	/** Makes a tap take effect; a tap on what is chosen takes it back. */
	onChoose: OnChoose;
	/** How much of the choice is seen, in percent; it can be set once something is chosen. */
	strength?: Pick<SliderRowProps, "value" | "onInput" | "onChange">;
	/**
	 * One row that scrolls sideways, or rows that scroll up and down: those of the open
	 * section, or of all sections one after the other.
	 */
	layout?: "row" | "grid" | "wholeGrid";
	/** In pixels; larger texts have larger tiles above them. */
	tileSize?: { width: number; height?: number };
	/** What a tile shows instead of the item's picture. */
	Preview?: ItemPreview;
	/** For whoever wants to know when a choice has taken effect. */
	choice?: CatalogChoice;
}

/**
 * The choices of a catalog as tiles, for every tool that offers some. A tool names the
 * file and does what a choice means; it can lay its own controls around the panel.
 */
export function CatalogPanel({
	label,
	path,
	sections: names,
	found,
	chosen,
	hasNone = true,
	onChoose,
	strength,
	layout = "row",
	tileSize = { width: 64 },
	Preview,
	choice: given,
}: CatalogPanelProps) {
	const { catalog, retry } = useCatalog(path, names);
	const [choice] = useState(() => given ?? new CatalogChoice());
	useEffect(() => () => choice.leave(), [choice]);
	const pending = useValue(choice.pending);
	const shownId = pending
		? pending.item && itemId(pending.item)
		: chosen || undefined;

	const tapped = useEffectEvent((item: MediaItem | undefined) => {
		const isBack = item && itemId(item) === shownId;
		void choice.choose(isBack ? undefined : item, onChoose);
	});
	const tap = useCallback((item?: MediaItem) => tapped(item), []);

	const [openName, setOpenName] = useState<string>();
	const all = typeof catalog === "object" ? catalog.sections : [];
	const scroll = useSectionScroll(all[0]?.name, setOpenName);
	if (catalog === "failed") return <LoadFailed onRetry={retry} />;
	const sections =
		found && all.length
			? [
					{
						name: "found",
						metadata: {},
						items: all.flatMap(({ items }) => items.filter(found)),
					},
				]
			: all;
	const has = (section: CatalogSection) =>
		section.items.some((item) => itemId(item) === shownId);
	const open =
		sections.find(({ name }) => name === openName) ??
		sections.find(has) ??
		sections[0];
	const isWhole = layout === "wholeGrid";
	const shown = isWhole ? sections : open ? [open] : [];
	return (
		<div
			className={styles.panel}
			style={
				{
					"--tile": `${tileSize.width / 16}rem`,
					"--tile-height": `${(tileSize.height ?? tileSize.width) / 16}rem`,
				} as CSSProperties
			}
		>
			{strength && (
				<div className={styles.strength}>
					<SliderRow
						label={appStrings.intensity}
						range={strengthRange}
						disabled={shownId === undefined}
						{...strength}
					/>
				</div>
			)}
			{sections.length > 1 && open && (
				<Tabs
					label={label}
					tabs={sections.map((section) => ({
						id: section.name,
						label: titleOf(section),
					}))}
					selected={open.name}
					onSelect={isWhole ? scroll.lead : setOpenName}
				/>
			)}
			<Tiles
				key={isWhole && open ? "all" : open?.name}
				ref={scroll.list}
				label={label}
				chosen={shownId}
				layout={layout === "row" ? "row" : "grid"}
				onScroll={isWhole ? scroll.follow : undefined}
				onTakeOver={scroll.takeOver}
			>
				{hasNone && catalog?.hasNone && (
					<NoneTile isChosen={shownId === undefined} onTap={tap} />
				)}
				{shown.flatMap(({ name, items }, section) =>
					items.map((item, index) => (
						<CatalogTile
							key={item.filePath}
							item={item}
							isChosen={itemId(item) === shownId}
							choice={choice}
							onTap={tap}
							comesFirst={section === 0 && index < firstTiles}
							begins={section > 0 && index === 0 ? name : undefined}
							Preview={Preview}
						/>
					)),
				)}
			</Tiles>
		</div>
	);
}

const titleOf = ({ name, metadata }: CatalogSection) =>
	(metadata.title && localizedValueForLocale(metadata.title)) || name;
