import { useEffect, useMemo, useState } from "react";
import { appLocale } from "../../l10n/appLocale.ts";
import { useValue } from "../../ui/useNotifier.ts";
import { type Catalog, pickSections, readCatalog } from "./readCatalog.ts";

/** A catalog's sections, once its file has been read. */
export function useCatalog(
	path: string,
	names: readonly string[] | undefined,
): { catalog: Catalog | "failed" | undefined; retry: () => void } {
	const [read, setRead] = useState<{
		path: string;
		catalog: Catalog | "failed";
	}>();
	const [attempt, setAttempt] = useState(0);
	const language = useValue(appLocale);
	// biome-ignore lint/correctness/useExhaustiveDependencies: another attempt and another language read again
	useEffect(() => {
		let isWanted = true;
		const show = (catalog: Catalog | "failed") =>
			isWanted && setRead({ path, catalog });
		readCatalog(path).then(show, () => show("failed"));
		return () => {
			isWanted = false;
		};
	}, [path, attempt, language]);
	const catalog = read?.path === path ? read.catalog : undefined;
	const order = names?.join();
	// biome-ignore lint/correctness/useExhaustiveDependencies: the names, not their list
	const picked = useMemo(
		() =>
			typeof catalog === "object"
				? { ...catalog, sections: pickSections(catalog.sections, names) }
				: catalog,
		[catalog, order],
	);
	return { catalog: picked, retry: () => setAttempt(attempt + 1) };
}
