/*
 * Shows the current sort on a button that opens a sheet with all sorts, and hands the chosen one
 * to onSort.
 */
import {
	type TemplateSort,
	templateSorts,
} from "../../../protocol/templates/templates.ts";
import { appStrings } from "../../l10n/appStrings.ts";
import { Button } from "../../ui/components/Button.tsx";
import { ListRow } from "../../ui/components/ListRow.tsx";
import { showSheet } from "../../ui/overlay/dialogs.ts";

interface SortMenuProps {
	sort: TemplateSort;
	onSort: (sort: TemplateSort) => void;
}

/** The order of the templates, and the others that one can choose. */
export function SortMenu({ sort, onSort }: SortMenuProps) {
	const choose = async () => {
		const chosen = await showSheet<TemplateSort>(
			(close) =>
				templateSorts.map((each) => (
					<ListRow
						key={each}
						title={appStrings[each]}
						selected={each === sort}
						onClick={() => close(each)}
					/>
				)),
			{ label: appStrings.sort },
		);
		// Without a chosen row onSort isn't called. The current sort can be chosen again and is
		// passed on too, so the caller has to sort that case out.
		if (chosen) onSort(chosen);
	};
	return (
		<Button
			kind="tonal"
			tone="neutral"
			icon="sort"
			title={appStrings.sort}
			onClick={choose}
		>
			{appStrings[sort]}
		</Button>
	);
}
