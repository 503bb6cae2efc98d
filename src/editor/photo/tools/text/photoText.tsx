import { useEffect, useEffectEvent, useState } from "react";
import type { FoundFace } from "../../../../../engine/models/faces/findFaces.ts";
import { LoadFailed } from "../../../../content/catalog/LoadFailed.tsx";
import {
	loadTextOverlayEffects,
	loadTextOverlayStyles,
} from "../../../../content/photoTexts/textOverlayStyles.ts";
import { appStrings } from "../../../../l10n/appStrings.ts";
import { logError } from "../../../../platform/log/appLog.ts";
import { ValueNotifier } from "../../../../platform/notifier.ts";
import { savesData } from "../../../../platform/offline/savesData.ts";
import { Spinner } from "../../../../ui/components/Spinner.tsx";
import { Tabs } from "../../../../ui/components/Tabs.tsx";
import { useValue } from "../../../../ui/useNotifier.ts";
import { useSizeOf } from "../../../../ui/useSizeOf.ts";
import { freePlace } from "../../../freePlace.ts";
import { OnPicture } from "../../../tools/OnPicture.tsx";
import { facesOf } from "../../faces/facesOf.ts";
import type { PhotoTool } from "../../session/photoSession.ts";
import { usePhotoSession } from "../../usePhotoSession.ts";
import { useWholeInSight } from "../../useWholeInSight.ts";
import { boxInset } from "./BoxWords.tsx";
import { LookTiles } from "./LookTiles.tsx";
import styles from "./photoText.module.css";
import { TextItemsLayer } from "./TextItemsLayer.tsx";
import {
	addTextItem,
	changeTextItem,
	firstPlace,
	noTextItems,
	type TextItem,
} from "./textItems.ts";
import { TextLooks } from "./textLooks.ts";

/** Words on the photo, in boxes that they fill. */
export const photoText: PhotoTool = {
	name: "addText",
	icon: "addText",
	keepsOnLeave: true,
	Panel: PhotoTextPanel,
};

function PhotoTextPanel() {
	const [looks, setLooks] = useState<TextLooks | "failed">();
	useEffect(() => {
		if (looks) return;
		let isWanted = true;
		Promise.all([loadTextOverlayStyles(), loadTextOverlayEffects()]).then(
			([styles, effects]) =>
				isWanted && setLooks(new TextLooks(styles, effects)),
			(error) => {
				logError("Error loading text overlay configs", error);
				if (isWanted) setLooks("failed");
			},
		);
		return () => {
			isWanted = false;
		};
	}, [looks]);
	if (looks === "failed")
		return <LoadFailed onRetry={() => setLooks(undefined)} />;
	return looks ? (
		<PhotoTexts looks={looks} />
	) : (
		<div className={styles.note}>
			<Spinner size={24} />
		</div>
	);
}

function PhotoTexts({ looks }: { looks: TextLooks }) {
	const session = usePhotoSession();
	useWholeInSight();
	/** Words that were painted before, and faces as soon as they are found. */
	const [taken, setTaken] = useState(() => session.history.wordPlaces);
	const [started] = useState(() => freePlace(taken, firstPlace));
	const [state] = useState(
		() =>
			new ValueNotifier(
				addTextItem(noTextItems, {
					text: "",
					rotation: 0,
					...started,
					fontName: looks.styles[0]?.name,
				}),
			),
	);
	const leaveFacesFree = useEffectEvent((faces: readonly FoundFace[]) => {
		const all = [...taken, ...faces.map(({ box }) => placeOf(box))];
		setTaken(all);
		const [first, ...others] = state.value.items;
		// Whoever has moved or sized it knows better where it belongs.
		const isUntouched =
			!others.length &&
			(["left", "top", "right", "bottom"] as const).every(
				(side) => first?.[side] === started[side],
			);
		if (isUntouched)
			state.value = changeTextItem(state.value, 0, freePlace(all, firstPlace));
	});
	useEffect(() => {
		if (savesData()) return;
		let isOpen = true;
		facesOf(session).then(
			(faces) => isOpen && leaveFacesFree(faces),
			() => {},
		);
		return () => {
			isOpen = false;
		};
	}, [session]);
	const { items, selected } = useValue(state);
	const [tab, setTab] = useState<"fonts" | "effects">("fonts");
	// A phone's keyboard makes the photo small, and the words with it.
	const { width, height } = useSizeOf(useValue(session.toolbox.picture));
	useEffect(() => {
		const shown = items.filter(({ text }) => text.trim());
		if (!width || !shown.length) {
			session.tryEdit(undefined);
			return;
		}
		const texts = shown.map((item) =>
			looks.boxText(item, {
				x: ((item.left + item.right) / 2) * width,
				y: ((item.top + item.bottom) / 2) * height,
				width: (item.right - item.left) * width - boxInset,
				height: (item.bottom - item.top) * height - boxInset,
			}),
		);
		session.tryEdit(
			{ looks: [], texts: { width, height, items: texts } },
			// The boxes show the words until they are kept.
			{ looks: [] },
		);
	}, [items, looks, session, width, height]);
	const item = items[selected];
	const change = (values: Partial<TextItem>) => {
		state.value = changeTextItem(state.value, selected, values);
	};
	return (
		<div className={styles.panel}>
			<OnPicture toolbox={session.toolbox}>
				<TextItemsLayer state={state} looks={looks} painted={taken} />
			</OnPicture>
			<Tabs
				segmented
				label={appStrings.text}
				tabs={[
					{ id: "fonts", label: appStrings.fonts },
					{ id: "effects", label: appStrings.effects },
				]}
				selected={tab}
				onSelect={setTab}
			/>
			{tab === "fonts" ? (
				<LookTiles
					key="fonts"
					label={appStrings.fonts}
					looks={looks}
					choices={looks.styles.map(({ name, fontName }) => ({
						id: name,
						name: inWords(fontName),
						showsName: true,
						fontName: name,
						effectCode: undefined,
					}))}
					chosen={item?.fontName}
					onChoose={(fontName) => change({ fontName })}
				/>
			) : (
				<LookTiles
					key="effects"
					label={appStrings.effects}
					looks={looks}
					choices={looks.effects.map(({ name, code }) => ({
						id: code,
						name,
						fontName: item?.fontName,
						effectCode: code,
					}))}
					chosen={item?.effectCode ?? ""}
					onChoose={(code) => change({ effectCode: code || undefined })}
				/>
			)}
		</div>
	);
}

/** The whole head: a face ends where the hair begins. */
const placeOf = ({ x, y, width, height }: FoundFace["box"]) => ({
	left: x,
	top: y - 0.35 * height,
	right: x + width,
	bottom: y + height,
});

/** "BebasNeue" as people write it. */
function inWords(fontName: string): string {
	return fontName.replace(/(?<=[a-z])(?=[A-Z])|(?<=[A-Z])(?=[A-Z][a-z])/g, " ");
}
