/*
 * Takes a photo down to a portrait of a face, has the server give it a chosen expression, and
 * shows before and after. take searches the photo for faces and stores the cut-out in face; the
 * catalog sets wish; generate sends both and files the returned path in made under the wish's id.
 * The result on view is not stored but looked up from wish and made at each render. One useMaking
 * serves the search, the cropping and the server's work, so its progress stands for them all.
 */
import { useState } from "react";
import { CatalogPanel } from "../../content/catalog/CatalogPanel.tsx";
import { lookForFaces, portraitIn } from "../../editor/faces/portraitIn.ts";
import { type Preset, presetOf } from "../../editor/photo/tools/ai/preset.ts";
import { PriceButton } from "../../jobs/PriceButton.tsx";
import { appStrings } from "../../l10n/appStrings.ts";
import { MediaView } from "../../media/view/MediaView.tsx";
import { useObjectUrl } from "../../media/view/useObjectUrl.ts";
import { logAnalyticsEvent } from "../../platform/analytics/logAnalyticsEvent.ts";
import { BeforeAfter } from "../../ui/components/BeforeAfter.tsx";
import { useLogScreen } from "../../ui/screen/useLogScreen.ts";
import { AiScreen } from "../AiScreen.tsx";
import { choosePhoto } from "../choosePhoto.ts";
import { useMade } from "../creations/useCreations.ts";
import { makeByServer } from "../makeByServer.ts";
import { PhotoBar } from "../PhotoBar.tsx";
import { PictureFrame } from "../PictureFrame.tsx";
import { type KeptPhoto, useKeptPhoto } from "../useKeptPhoto.ts";
import { useMaking } from "../useMaking.ts";
import { WorkingSign } from "../WorkingSign.tsx";
import styles from "./EmotionsScreen.module.css";

const route = "/image/emotions";

/** Makes a portrait of a face on a photo, with another expression. */
export default function EmotionsScreen(kept: KeptPhoto) {
	const [face, setFace] = useState<File>();
	const [wish, setWish] = useState<Preset>();
	/** What was made of this face, by the wishes: nobody pays for the same twice. */
	const [made, setMade] = useState<Readonly<Record<string, string>>>({});
	// Looked up by wish, so turning back to an expression made earlier brings its picture back
	// without a new order. A deleted file gives undefined here, though its path stays in made.
	const result = useMade(wish && made[wish.id]);
	const { progress, isSent, make, cancel } = useMaking();
	const url = useObjectUrl(face);
	const isWorking = progress !== undefined;

	useLogScreen("femo_init");

	// The portrait is handed over, not the photo it came from, so setFace is enough to put it
	// back: take would search and crop it again.
	useKeptPhoto(kept, face, setFace);
	const take = async (photo: File) => {
		const found = await make((making) =>
			lookForFaces(photo, making.onProgress),
		);
		// Either step may give nothing; then the old portrait and its results stay as they were.
		const face = found && (await make(() => portraitIn(found)));
		if (!face) return;
		setFace(face);
		// These results show the previous face; if kept, they would appear under the same wish ids
		// beside the new one.
		setMade({});
	};
	const choose = () => {
		logAnalyticsEvent("femo_face_pick");
		choosePhoto(take);
	};
	const generate = async () => {
		if (!face || !wish) return;
		logAnalyticsEvent("femo_gen_tap");
		const path = await make(async (making) => {
			const files = { image: face, mask: await wholePicture() };
			const options = { prompt: wish.prompt };
			return makeByServer(
				{ feature: "emotions", route, files, options },
				making,
			);
		});
		if (!path) return;
		// Added to the latest state, so what other wishes gave stays; the wish is the one held
		// when the button was tapped.
		setMade((made) => ({ ...made, [wish.id]: path }));
		logAnalyticsEvent("femo_proc_done");
	};

	return (
		<AiScreen
			feature="emotions"
			title={appStrings.emotion}
			panel={
				<>
					{face && (
						<div className={styles.choices} inert={isWorking}>
							<CatalogPanel
								label={appStrings.emotion}
								path="packages/gui_editor/assets/emotions/config.json"
								chosen={wish?.id}
								hasNone={false}
								onChoose={(item) => setWish(item && presetOf(item))}
							/>
						</div>
					)}
					<PhotoBar
						photo={face}
						isWorking={isWorking}
						onChoose={choose}
						kind="aiFilters"
						result={result}
					>
						{face && (
							<PriceButton
								label={appStrings.generatePhoto}
								route={route}
								size="large"
								wide
								disabled={!wish}
								busy={isWorking}
								onClick={generate}
							/>
						)}
					</PhotoBar>
				</>
			}
		>
			<PictureFrame shape={1}>
				{url && result ? (
					<BeforeAfter
						before={<img src={url} alt="" draggable={false} />}
						after={<MediaView path={result} />}
					/>
				) : (
					<img
						src={url ?? "/assets/ai/smile.webp"}
						alt={url ? appStrings.photo : ""}
						className={styles.picture}
					/>
				)}
				{isWorking && (
					<WorkingSign
						progress={progress}
						isSent={isSent}
						onCancel={url ? cancel : undefined}
					/>
				)}
			</PictureFrame>
		</AiScreen>
	);
}

/** A mask that lets all of a picture change: nobody else is on a portrait. */
async function wholePicture(): Promise<File> {
	const canvas = new OffscreenCanvas(64, 64);
	// A new canvas is transparent and the default fill is opaque black, so this covers all 64 × 64
	// pixels.
	canvas.getContext("2d")?.fillRect(0, 0, canvas.width, canvas.height);
	const type = "image/png";
	return new File([await canvas.convertToBlob({ type })], "mask.png", { type });
}
