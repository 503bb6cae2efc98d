import { useState } from "react";
import type { Pass } from "../../../../engine/render/framePlan.ts";
import { CatalogPanel } from "../../../content/catalog/CatalogPanel.tsx";
import type { ItemPreview } from "../../../content/catalog/CatalogTile.tsx";
import { catalogId, itemFiles } from "../../../content/catalog/catalogItem.ts";
import { ValueNotifier } from "../../../platform/notifier.ts";
import { effectContents } from "../../looks/effectContents.ts";
import { usePhotoSession } from "../usePhotoSession.ts";
import { useCatalogChoice } from "./useCatalogChoice.ts";

interface LookPanelProps {
	label: string;
	catalog: string;
	/** Where the look's content lies, from the path that the catalog names. */
	assetOf: (path: string) => string;
	/** What the look does to the photo; nothing when its file is of no use. */
	passOf: (asset: string, intensity: number) => Pass | undefined;
	/** What a tile shows instead of the look's own picture. */
	Preview?: ItemPreview;
}

/** Tries looks of a catalog out on the photo. */
export function LookPanel({
	label,
	catalog,
	assetOf,
	passOf,
	Preview,
}: LookPanelProps) {
	const session = usePhotoSession();
	const [path, setPath] = useState<string>();
	const choice = useCatalogChoice();
	const [strength] = useState(() => new ValueNotifier(100));
	const show = (path: string | undefined) => {
		const pass = path && passOf(assetOf(path), strength.value / 100);
		session.tryLooks(pass ? [pass] : []);
	};
	const settle = (value: number) => {
		strength.value = value;
		show(path);
	};
	return (
		<CatalogPanel
			choice={choice}
			Preview={Preview}
			label={label}
			path={catalog}
			chosen={path && catalogId(path)}
			onChoose={async (item, signal) => {
				const [chosen] = item ? itemFiles(item) : [];
				if (chosen) await effectContents.load([assetOf(chosen)]);
				if (signal.aborted) return;
				setPath(chosen);
				show(chosen);
			}}
			strength={{ value: strength, onInput: settle, onChange: settle }}
		/>
	);
}
