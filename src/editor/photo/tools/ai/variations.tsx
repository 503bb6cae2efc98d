import { useEffect, useState } from "react";
import { CatalogPanel } from "../../../../content/catalog/CatalogPanel.tsx";
import { catalogId, itemId } from "../../../../content/catalog/catalogItem.ts";
import { PriceButton } from "../../../../jobs/PriceButton.tsx";
import { appStrings } from "../../../../l10n/appStrings.ts";
import { ValueNotifier } from "../../../../platform/notifier.ts";
import { iconLabelOf } from "../../../../ui/icons/iconLabels.ts";
import { handleProcessUiError } from "../../../../ui/process/processUi.ts";
import { CropFrame } from "../../../crop/CropFrame.tsx";
import { largestArea } from "../../../crop/cropArea.ts";
import { OnPicture } from "../../../tools/OnPicture.tsx";
import { askForFile } from "../../serverJobs/askForFile.ts";
import {
	keepVariations,
	noteSeenVariation,
	variationPath,
	variationsOf,
} from "../../serverJobs/keptVariations.ts";
import { photoFile } from "../../serverJobs/partToRepaint.ts";
import { resultEdit } from "../../serverJobs/resultEdit.ts";
import type { PhotoTool } from "../../session/photoSession.ts";
import { usePhotoSession } from "../../usePhotoSession.ts";
import { useWholeInSight } from "../../useWholeInSight.ts";
import { useAsking } from "./useAsking.ts";
import styles from "./variations.module.css";

const route = "/image/variations";

/** Other pictures of what a square of the photo shows. */
export const variations: PhotoTool = {
	name: "variations",
	icon: "variations",
	remoteFlag: "is_variations",
	route,
	Panel: VariationsPanel,
};

const mostPixels = 1024 ** 2;

function VariationsPanel() {
	const session = usePhotoSession();
	useWholeInSight();
	const { projectFolder } = session;
	const label = iconLabelOf("variations");
	const [size] = useState(session.size.value);
	const ratio = size.height / size.width;
	const [area] = useState(() => new ValueNotifier(largestArea(ratio)));
	/** Of all that were ever made of this photo. */
	const [catalog, setCatalog] = useState<string>();
	const [chosen, setChosen] = useState<string>();
	useEffect(() => {
		variationsOf(projectFolder).then(setCatalog, handleProcessUiError);
	}, [projectFolder]);
	const show = async (id: string | undefined, signal?: AbortSignal) => {
		const path = id && variationPath(projectFolder, id);
		const edit = path ? await resultEdit(path, size) : undefined;
		if (signal?.aborted) return;
		setChosen(id);
		session.tryEdit(edit);
		await noteSeenVariation(projectFolder, id);
	};
	const make = async () => {
		const { left, top, right, bottom } = area.value;
		const part = { x: left, y: top, width: right - left, height: bottom - top };
		const first = await session.work(label, async (control) => {
			const { picture } = await session.history.detail(part, mostPixels, size);
			const image = await photoFile(picture);
			return askForFile(
				session,
				{ feature: "variations", route, files: { image }, options: {} },
				control,
				(path, startedAt) => keepVariations(projectFolder, path, startedAt),
			);
		});
		if (!first) return;
		setCatalog(await variationsOf(projectFolder));
		await show(catalogId(first));
	};
	const { isAsking, ask } = useAsking(
		chosen ? undefined : make,
		undefined,
		catalog !== undefined,
	);
	return (
		<div className={styles.panel}>
			{!chosen && (
				<div className={styles.start}>
					<OnPicture toolbox={session.toolbox}>
						<CropFrame
							area={area}
							ratio={ratio}
							onChange={(kept) => {
								area.value = kept;
							}}
						/>
					</OnPicture>
					<p>{appStrings.variationsHint}</p>
					<PriceButton
						label={label}
						route={route}
						disabled={isAsking}
						onClick={ask}
					/>
				</div>
			)}
			{catalog && (
				<div inert={isAsking}>
					<CatalogPanel
						label={label}
						path={catalog}
						chosen={chosen}
						onChoose={(item, signal) => show(item && itemId(item), signal)}
					/>
				</div>
			)}
		</div>
	);
}
