import { useState } from "react";
import { CatalogPanel } from "../content/catalog/CatalogPanel.tsx";
import { itemId } from "../content/catalog/catalogItem.ts";
import { appStrings } from "../l10n/appStrings.ts";
import { ValueNotifier } from "../platform/notifier.ts";
import { Section } from "./Section.tsx";

export function Catalogs() {
	const [filter, setFilter] = useState<string>();
	const [effect, setEffect] = useState<string>();
	const [strength] = useState(() => new ValueNotifier(100));
	const set = (value: number) => {
		strength.value = value;
	};
	return (
		<Section title="Catalogs">
			<CatalogPanel
				label={appStrings.filters}
				path="packages/gui_editor/assets/filters/config.json"
				chosen={filter}
				onChoose={(item) => setFilter(item && itemId(item))}
				strength={{ value: strength, onInput: set, onChange: set }}
			/>
			<CatalogPanel
				label={appStrings.effects}
				path="packages/gui_editor_video/assets/effects/config.json"
				chosen={effect}
				onChoose={(item) => setEffect(item && itemId(item))}
				layout="grid"
				tileSize={{ width: 80 }}
			/>
		</Section>
	);
}
