import { useEffect, useState } from "react";
import { useBelongings } from "../../account/wayBack.ts";
import { prepareEditor } from "../../home/picker/openEditorWith.ts";
import { appStrings } from "../../l10n/appStrings.ts";
import { readyCompositorEngine } from "../../native/compositorEngine.ts";
import { canEditFilms, howToEditFilms } from "../../native/filmSupport.ts";
import { agreeToPay } from "../../store/credits/agreeToPrice.ts";
import { CreditAmount } from "../../store/marks.tsx";
import { Button } from "../../ui/components/Button.tsx";
import { EmptyState } from "../../ui/components/EmptyState.tsx";
import { Spinner } from "../../ui/components/Spinner.tsx";
import { busy } from "../../ui/overlay/busy.ts";
import { layers } from "../../ui/overlay/layerStack.ts";
import { showErrorToast } from "../../ui/overlay/toasts.ts";
import { useLayer } from "../../ui/overlay/useLayer.ts";
import { neverCovers, processUi } from "../../ui/process/processUi.ts";
import { navigateToRoute, prepareRoute } from "../../ui/routes/routes.tsx";
import { SidePanelScreenScaffold } from "../../ui/screen/SidePanelScreenScaffold.tsx";
import { ToolPanel } from "../../ui/screen/ToolPanel.tsx";
import { TopBar } from "../../ui/screen/TopBar.tsx";
import { useLogScreen } from "../../ui/screen/useLogScreen.ts";
import { useNotifier, useValue } from "../../ui/useNotifier.ts";
import styles from "./FillScreen.module.css";
import { emptyPlace, type Filling, fillCurrent, isEnough } from "./filling.ts";
import { PickedTiles } from "./PickedTiles.tsx";
import { PlaceTiles } from "./PlaceTiles.tsx";
import { type PackedFilling, TemplateFilling } from "./templateFilling.ts";

interface FillScreenProps {
	tid: string;
	/** What was picked before the user had to leave the app for signing in. */
	packed?: PackedFilling;
	/** There is nothing to choose: only its words are replaced, in the film. */
	isOfWords?: boolean;
}

/**
 * From a template to a film of one's own. The phone's chooser opens with it, and whoever chooses
 * just what the template needs sees the film next.
 */
export default function FillScreen({
	tid,
	packed,
	isOfWords = false,
}: FillScreenProps) {
	const layer = useLayer();
	const [work] = useState(() => new TemplateFilling(tid, packed));
	useBelongings(async () => ({ packed: work.pack() }));
	const template = useValue(work.template);
	const filling = useValue(work.filling);
	const isLooking = useValue(work.isLooking);
	useNotifier(busy);

	const openFilm = (filling: Filling) =>
		processUi(
			async () => {
				// Nothing was chosen meanwhile where only words are replaced.
				await readyCompositorEngine();
				if (!(await work.chooseParts(filling))) return work.show(filling);
				// Once for all places, and before anything is made.
				const price = work.priceOf(filling);
				const agree = () =>
					agreeToPay("aiVideoEdit", () => work.priceOf(filling), price);
				if (navigator.onLine && (await agree()) === undefined) return;
				try {
					const { applyId, made } = work.apply(filling);
					// It opens while it is being made.
					void navigateToRoute("page_template_apply", { applyId });
					await made;
				} catch (error) {
					work.show(filling);
					throw error;
				}
				// Who has gone back by now wants to choose again.
				if (layers.top === layer) work.show(filling);
				else layer.close();
			},
			{ delay: neverCovers },
		);
	const choose = async () => {
		if (!canEditFilms()) return showErrorToast(howToEditFilms());
		prepareEditor();
		prepareRoute("page_template_apply");
		const filling = await work.choose();
		if (filling) await openFilm(filling);
	};
	useLogScreen("tpl_picker");
	// biome-ignore lint/correctness/useExhaustiveDependencies: once, with the tap that has led here
	useEffect(() => {
		void work.isLoaded.then((isLoaded) => {
			if (!isLoaded) layer.close();
			else if (isOfWords && work.filling.value)
				void openFilm(work.filling.value);
		});
		// After a reload there was no tap, and browsers open nothing.
		if (isOfWords) work.isLooking.value = true;
		else if (navigator.userActivation?.isActive ?? true) void choose();
		return () => work.close();
	}, []);

	const price = filling ? work.priceOf(filling) : 0;
	const hasPlaces = filling && filling.places.length > 0;
	const missing = filling?.fills.filter((clip) => !clip).length ?? 0;
	return (
		<SidePanelScreenScaffold
			bar={<TopBar title={template?.name} />}
			panel={
				hasPlaces && (
					<ToolPanel>
						<div className={styles.panel}>
							<PlaceTiles
								filling={filling}
								onChoose={(current) => {
									work.filling.value = { ...filling, current };
									const { fills, picked } = filling;
									const isAllUsed = picked.every((clip) =>
										fills.includes(clip),
									);
									if (!fills[current] && isAllUsed) void choose();
								}}
								onEmpty={(at) => {
									work.filling.value = emptyPlace(filling, at);
								}}
							/>
							{isEnough(filling) ? (
								<Button size="large" wide onClick={() => openFilm(filling)}>
									{appStrings.continueLabel}
									{price > 0 && <CreditAmount credits={price} />}
								</Button>
							) : (
								<Button size="large" wide icon="gallery" onClick={choose}>
									{appStrings.chooseClips({ count: missing })}
								</Button>
							)}
						</div>
					</ToolPanel>
				)
			}
		>
			{filling?.picked.length ? (
				<PickedTiles
					filling={filling}
					onAdd={choose}
					onChoose={(clip) => {
						work.filling.value = fillCurrent(filling, clip);
					}}
				/>
			) : filling && !isLooking ? (
				<EmptyState
					icon="clips"
					title={
						hasPlaces
							? appStrings.startEditingHint
							: appStrings.noReplaceableSlots
					}
				/>
			) : (
				<div className={styles.looking}>
					{/* While that covers the screen, one turns there. */}
					{!busy.shown && <Spinner />}
				</div>
			)}
		</SidePanelScreenScaffold>
	);
}
