import { useEffect, useState } from "react";
import { CatalogPanel } from "../../../../content/catalog/CatalogPanel.tsx";
import { itemId } from "../../../../content/catalog/catalogItem.ts";
import { appStrings } from "../../../../l10n/appStrings.ts";
import { styleCatalog } from "../../../../media/style/restyleMedia.ts";
import { SavedWishes } from "../../../../media/style/SavedWishes.tsx";
import { saveFilterFromPrompt } from "../../../../media/style/savedFilters.ts";
import type { Feature } from "../../../../project/feature.ts";
import type { Range } from "../../../../ui/components/RangeSlider.tsx";
import { Strip } from "../../../../ui/components/Strip.tsx";
import { TextField } from "../../../../ui/components/TextField.tsx";
import type { IconName } from "../../../../ui/icons/drawings.ts";
import { iconLabelOf } from "../../../../ui/icons/iconLabels.ts";
import { handleProcessUiError } from "../../../../ui/process/processUi.ts";
import { startClipJob } from "../../clipJobs/startClipJob.ts";
import { useEditorSession } from "../../useEditorSession.ts";
import { useClipRange } from "../controls/useClipRange.tsx";
import type { PanelTool } from "../tool.ts";
import styles from "./aiEdits.module.css";
import { longestAskedSec } from "./longestAskedSec.ts";

const route = "/video/edit";
const longestPrompt = 1000;

/** What ✓ has a model do: the open panel writes it down. */
let wish: { prompt: string; range: Range } | undefined;

/** What each is about, by the sections of the catalog; without them the user writes it. */
const kinds: readonly {
	name: Feature;
	icon: IconName;
	sections?: readonly string[];
}[] = [
	{ name: "aiEditFree", icon: "aiEditFree" },
	{ name: "aiEditMakeup", icon: "makeup", sections: ["MakeUp"] },
	{ name: "aiEditDress", icon: "clothes", sections: ["Dress"] },
	{ name: "aiEditHair", icon: "hair", sections: ["Hair"] },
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
	{ name: "aiEditEmotion", icon: "emotion", sections: ["Emotion"] },
];

/** Wishes that a model fulfils. */
export const aiEdits = kinds.map(
	({ name, icon, sections }): PanelTool => ({
		name,
		icon,
		route,
		worksOn: ["video", "videoOverlay"],
		makesVersion: true,
		hidesTimeline: true,
		onKeep: (session) => {
			if (!wish?.prompt) return;
			const { prompt, range } = wish;
			const ask = async () => {
				const options = { prompt };
				const request = { feature: name, route, options, range } as const;
				const isAsked = await startClipJob(session, request);
				if (isAsked && !sections) await saveFilterFromPrompt(prompt);
			};
			ask().catch(handleProcessUiError);
		},
		Panel: AiEditPanel,
	}),
);

function AiEditPanel() {
	const { toolbox } = useEditorSession();
	const [kind] = useState(() =>
		kinds.find(({ name }) => name === toolbox.open.value?.name),
	);
	const { clip, range, slider } = useClipRange(undefined, longestAskedSec);
	const [prompt, setPrompt] = useState("");
	const [chosen, setChosen] = useState<string>();
	useEffect(() => {
		wish = { prompt: prompt.trim(), range };
	}, [prompt, range]);
	if (!clip) return null;
	return (
		<div className={styles.panel}>
			{slider}
			{kind?.sections ? (
				<CatalogPanel
					label={iconLabelOf(kind.icon)}
					path={styleCatalog}
					sections={kind.sections}
					chosen={chosen}
					onChoose={(item) => {
						setChosen(item && itemId(item));
						setPrompt(item?.prompt?.en ?? "");
					}}
				/>
			) : (
				<>
					<TextField
						value={prompt}
						onChange={setPrompt}
						placeholder={appStrings.describeChange}
						maxLength={longestPrompt}
						rows={2}
					/>
					<Strip label={appStrings.customEdit} selected={prompt}>
						<SavedWishes chosen={prompt} onChoose={setPrompt} />
					</Strip>
				</>
			)}
		</div>
	);
}
