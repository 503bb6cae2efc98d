import { useEffect, useState } from "react";
import { CatalogPanel } from "../../../../content/catalog/CatalogPanel.tsx";
import type { ItemPreview } from "../../../../content/catalog/CatalogTile.tsx";
import {
	catalogId,
	englishName,
	itemFiles,
} from "../../../../content/catalog/catalogItem.ts";
import { findItem } from "../../../../project/projectDocument.ts";
import { useValue, useValueOf } from "../../../../ui/useNotifier.ts";
import { useReadAhead } from "../../../looks/useReadAhead.ts";
import { type LookKind, LookTrial } from "../../trials/lookTrial.ts";
import { useEditorSession } from "../../useEditorSession.ts";
import { useItemValue } from "./useItemValue.ts";
import { useSelectWhenKept } from "./useSelectWhenKept.ts";

interface LookPanelProps {
	label: string;
	catalog: string;
	kind: LookKind;
	layout?: "row" | "grid";
	/** What a tile shows instead of the look's own picture. */
	Preview?: ItemPreview;
}

/** Lays a look over the film, or puts another one in place of the selected item's. */
export function LookPanel({
	label,
	catalog,
	kind,
	layout,
	Preview,
}: LookPanelProps) {
	const session = useEditorSession();
	const [trial] = useState(() => new LookTrial(session, kind));
	useEffect(() => trial.items.follow(), [trial]);
	const clipId = useValue(trial.items.clipId);
	const file = useValueOf(
		session.project,
		(project) => findItem(project, clipId)?.item.effectFilePath,
	);
	const strength = useItemValue(clipId, "intensity");
	useSelectWhenKept(clipId);
	useReadAhead(catalog);
	return (
		<CatalogPanel
			label={label}
			path={catalog}
			layout={layout}
			Preview={Preview}
			chosen={file && catalogId(file)}
			hasNone={!trial.items.isSelected}
			onChoose={(item, signal) => {
				const [path] = item ? itemFiles(item) : [];
				return item && path
					? trial.choose(path, englishName(item), signal)
					: trial.takeBack();
			}}
			strength={{
				value: strength,
				onInput: (value) => trial.setStrength(value, { isHeld: true }),
				onChange: (value) => trial.setStrength(value, { isHeld: false }),
			}}
		/>
	);
}
