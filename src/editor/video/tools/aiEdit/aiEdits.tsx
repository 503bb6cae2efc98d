import { useEffect, useState } from "react";
import { CatalogPanel } from "../../../../content/catalog/CatalogPanel.tsx";
import { itemId } from "../../../../content/catalog/catalogItem.ts";
import { appStrings } from "../../../../l10n/appStrings.ts";
import { styleCatalog } from "../../../../media/style/restyleMedia.ts";
import { SavedWishes } from "../../../../media/style/SavedWishes.tsx";
import { keepWish } from "../../../../media/style/savedFilters.ts";
import { logScreen } from "../../../../platform/analytics/logAnalyticsEvent.ts";
import type { Feature } from "../../../../project/feature.ts";
import { isPicture } from "../../../../project/timelineItem.ts";
import { Strip } from "../../../../ui/components/Strip.tsx";
import { TextField } from "../../../../ui/components/TextField.tsx";
import type { IconName } from "../../../../ui/icons/drawings.ts";
import { iconLabelOf } from "../../../../ui/icons/iconLabels.ts";
import { usePriceOfKeeping } from "../../../tools/usePriceOfKeeping.ts";
import { useWhenKept } from "../../../tools/useWhenKept.ts";
import { longestAskedSec } from "../../clipJobs/byServer/longestAskedSec.ts";
import { clipPrice } from "../../clipJobs/byServer/sentPart.ts";
import { startClipJob } from "../../clipJobs/byServer/startClipJob.ts";
import type { EditorSession } from "../../session/editorSession.ts";
import { useEditorSession } from "../../useEditorSession.ts";
import { useClipRange } from "../controls/useClipRange.tsx";
import type { PanelTool } from "../tool.ts";
import styles from "./aiEdits.module.css";

const route = "/video/edit";
const longestPrompt = 1000;

interface Kind {
	name: Feature;
	icon: IconName;
	/** Of the catalog, with what it is about; without them the user writes it. */
	sections?: readonly string[];
	/** A photo shows it without having to move. */
	isStill?: boolean;
}

const freely: Kind = { name: "aiEditFree", icon: "aiEditFree" };

const kinds: readonly Kind[] = [
	freely,
	{ name: "aiEditMakeup", icon: "makeup", sections: ["MakeUp"], isStill: true },
	{ name: "aiEditDress", icon: "clothes", sections: ["Dress"], isStill: true },
	{ name: "aiEditHair", icon: "hair", sections: ["Hair"], isStill: true },
	{
		name: "aiEditLight",
		icon: "light",
		sections: ["Lighting", "Relighting"],
	},
	{ name: "aiEditSky", icon: "sky", sections: ["Weather", "Sky"] },
	{
		name: "aiEditFloating",
		icon: "floating",
		sections: ["FloatingElements"],
	},
	{
		name: "aiEditEmotion",
		icon: "emotion",
		sections: ["Emotion"],
		isStill: true,
	},
];

/** Wishes that a model fulfils. */
export const aiEdits = kinds.map(
	({ name, icon }): PanelTool => ({
		name,
		icon,
		route,
		worksOn: ["video", "photo", "videoOverlay", "photoOverlay"],
		makesVersion: true,
		hidesTimeline: true,
		Panel: AiEditPanel,
	}),
);

/** What was written and could not be asked for, such as for want of credits: it is there once more. */
const unfulfilled = new WeakMap<EditorSession, string>();

function AiEditPanel() {
	const session = useEditorSession();
	const [{ name, icon, sections, isStill }] = useState(
		() =>
			kinds.find(({ name }) => name === session.toolbox.open.value?.name) ??
			freely,
	);
	const { clip, range, slider } = useClipRange(undefined, longestAskedSec);
	const [written, setPrompt] = useState(
		() => (!sections && unfulfilled.get(session)) || "",
	);
	useEffect(() => void unfulfilled.delete(session), [session]);
	useEffect(() => {
		if (!sections) void logScreen("aivid_prompt");
	}, [sections]);
	const [chosen, setChosen] = useState<string>();
	const prompt = written.trim();
	const work = isStill && clip && isPicture(clip) ? "/image/edit" : route;
	const seenPrice = clip && prompt ? clipPrice(clip, work, range) : 0;
	usePriceOfKeeping(session.toolbox, seenPrice);
	useWhenKept(session.toolbox, async () => {
		if (!prompt) return;
		if (!sections) unfulfilled.set(session, prompt);
		const isAsked = await startClipJob(session, {
			feature: name,
			route: work,
			options: { prompt },
			range,
			seenPrice,
		});
		if (!isAsked || sections) return;
		unfulfilled.delete(session);
		await keepWish(prompt);
	});
	if (!clip) return null;
	return (
		<div className={styles.panel}>
			{slider}
			{sections ? (
				<CatalogPanel
					label={iconLabelOf(icon)}
					path={styleCatalog}
					sections={sections}
					chosen={chosen}
					onChoose={(item) => {
						setChosen(item && itemId(item));
						setPrompt(item?.prompt?.en ?? "");
					}}
				/>
			) : (
				<>
					<TextField
						value={written}
						onChange={setPrompt}
						placeholder={appStrings.describeChange}
						maxLength={longestPrompt}
						rows={2}
					/>
					<Strip label={appStrings.customEdit} selected={written}>
						<SavedWishes chosen={written} onChoose={setPrompt} />
					</Strip>
				</>
			)}
		</div>
	);
}
