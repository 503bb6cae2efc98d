import type {
	Catalog,
	CatalogSection,
} from "../../content/catalog/readCatalog.ts";
import { useCatalog } from "../../content/catalog/useCatalog.ts";
import { whoDoes } from "../../jobs/whoDoes.ts";
import { appStrings } from "../../l10n/appStrings.ts";
import { localizedValueForLocale } from "../../l10n/localizedValue.ts";
import {
	askedSections,
	drawnSections,
	styleCatalog,
} from "../../media/style/restyleMedia.ts";
import { runtimeStore } from "../../platform/preferences/stores.ts";
import { useNotifier } from "../../ui/useNotifier.ts";

/** Who films something anew as a model is asked to. */
export const wishRoute = "/video/edit";

/** What a kind of styles is called. What floats through a film bears the tool's name. */
export const titleOf = ({ title = {} }: CatalogSection["metadata"]): string =>
	localizedValueForLocale(title) || appStrings.floating;

/** The styles that there are here: those that the phone draws, and a model's where somebody has one. */
export function useStyles(): {
	catalog: Catalog | "failed" | undefined;
	retry: () => void;
	/** Whether a model can be asked for anything. */
	canWish: boolean;
} {
	// What the server can do is known a moment after the start.
	useNotifier(runtimeStore);
	const canWish = whoDoes(wishRoute) !== undefined;
	const sections = canWish
		? [...drawnSections, ...askedSections]
		: drawnSections;
	return { ...useCatalog(styleCatalog, sections), canWish };
}
