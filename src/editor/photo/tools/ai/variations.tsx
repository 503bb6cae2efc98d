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
	const label = iconLabelOf("variations");
	const [size] = useState(session.size.value);
	const ratio = size.height / size.width;
	const [area] = useState(() => new ValueNotifier(largestArea(ratio)));
	/** Holds the pictures that have come, and their catalog. */
	const [folder, setFolder] = useState<string>();
	const [chosen, setChosen] = useState<string>();
	const show = async (name: string | undefined, signal: AbortSignal) => {
		const path = `${folder}${name}.png`;
		const edit = name ? await resultEdit(path, size) : undefined;
		if (signal.aborted) return;
		setChosen(name);
		session.tryEdit(edit);
	};
	const make = async () => {
		const { left, top, right, bottom } = area.value;
		const part = { x: left, y: top, width: right - left, height: bottom - top };
		const made = await session.work(label, async (control) => {
			const { picture } = await session.history.detail(part, mostPixels, size);
			const image = await photoFile(picture);
			const archive = await askForFile(
				session,
				{ feature: "variations", route, files: { image }, options: {} },
				control,
			);
			if (!archive) return undefined;
			const folder = archive.replace(/\.zip$/, "/");
			if (!(await extractZipInWorker(archive, folder)))
				throw new Error("The variations can't be unpacked");
			return { folder, first: await resultEdit(`${folder}1.png`, size) };
		});
		if (!made) return;
		setFolder(made.folder);
		setChosen("1");
		session.tryEdit(made.first);
	};
	const { isAsking, ask } = useAsking(folder ? undefined : make);
	if (folder)
		return (
			<CatalogPanel
				label={label}
				path={`${folder}config.json`}
				chosen={chosen}
				onChoose={(item, signal) => show(item && itemId(item), signal)}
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
