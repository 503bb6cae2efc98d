import { useState } from "react";
import { extractZipInWorker } from "../../../../backend/storage/extractZipInWorker.ts";
import { CatalogPanel } from "../../../../content/catalog/CatalogPanel.tsx";
import { itemId } from "../../../../content/catalog/catalogItem.ts";
import { PriceButton } from "../../../../jobs/PriceButton.tsx";
import { appStrings } from "../../../../l10n/appStrings.ts";
import { ValueNotifier } from "../../../../platform/notifier.ts";
import { iconLabelOf } from "../../../../ui/icons/iconLabels.ts";
import { CropFrame } from "../../../crop/CropFrame.tsx";
import { largestArea } from "../../../crop/cropArea.ts";
import { OnPicture } from "../../../tools/OnPicture.tsx";
import { askForFile } from "../../serverJobs/askForFile.ts";
import { photoFile } from "../../serverJobs/partToRepaint.ts";
import { resultEdit } from "../../serverJobs/resultEdit.ts";
import type { PhotoTool } from "../../session/photoSession.ts";
import { usePhotoSession } from "../../usePhotoSession.ts";
import styles from "./OneTapPanel.module.css";
import { useAsking } from "./useAsking.ts";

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
	const [size] = useState(session.size.value);
	const ratio = size.height / size.width;
	const [area] = useState(() => new ValueNotifier(largestArea(ratio)));
	/** Holds the pictures that have come, and their catalog. */
	const [folder, setFolder] = useState<string>();
	const [chosen, setChosen] = useState<string>();
	const show = async (name: string | undefined, from = folder) => {
		const path = `${from}${name}.png`;
		const edit = name ? await resultEdit(path, size) : undefined;
		setChosen(name);
		session.tryEdit(edit);
	};
	const make = async () => {
		const { left, top, right, bottom } = area.value;
		const part = { x: left, y: top, width: right - left, height: bottom - top };
		const { picture } = await session.history.detail(part, mostPixels, size);
		const archive = await askForFile(session, {
			feature: "variations",
			route,
			files: { image: await photoFile(picture) },
			options: {},
		});
		if (!archive) return;
		const made = archive.replace(/\.zip$/, "/");
		if (!(await extractZipInWorker(archive, made)))
			throw new Error("The variations can't be unpacked");
		setFolder(made);
		await show("1", made);
	};
	const { isAsking, ask } = useAsking(folder ? undefined : make);
	const label = iconLabelOf("variations");
	if (folder)
		return (
			<CatalogPanel
				label={label}
				path={`${folder}config.json`}
				chosen={chosen}
				onChoose={(item) => show(item && itemId(item))}
			/>
		);
	return (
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
	);
}
