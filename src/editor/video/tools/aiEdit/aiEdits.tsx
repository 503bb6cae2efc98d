import { useEffect, useState } from "react";
import { CatalogPanel } from "../../../../content/catalog/CatalogPanel.tsx";
import { itemId } from "../../../../content/catalog/catalogItem.ts";
import { appStrings } from "../../../../l10n/appStrings.ts";
import { styleCatalog } from "../../../../media/style/restyleMedia.ts";
import type { Feature } from "../../../../project/feature.ts";
import type { Range } from "../../../../ui/components/RangeSlider.tsx";
import { TextField } from "../../../../ui/components/TextField.tsx";
import type { IconName } from "../../../../ui/icons/drawings.ts";
import { iconLabelOf } from "../../../../ui/icons/iconLabels.ts";
import { handleProcessUiError } from "../../../../ui/process/processUi.ts";
import { startClipJob } from "../../clipJobs/startClipJob.ts";
import { useEditorSession } from "../../useEditorSession.ts";
import { useClipRange } from "../controls/useClipRange.tsx";
import type { PanelTool } from "../tool.ts";
import styles from "./aiEdits.module.css";

const route = "/video/edit";
/** Models film no more at once. */
const longestSec = 8;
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
	({ name, icon }): PanelTool => ({
		name,
		icon,
		route,
		worksOn: ["video", "videoOverlay"],
		makesVersion: true,
		hidesTimeline: true,
		onKeep: (session) => {
			if (!wish?.prompt) return;
			const { prompt, range } = wish;
			startClipJob(session, {
				feature: name,
				route,
				options: { prompt },
				range,
			}).catch(handleProcessUiError);
		},
		Panel: AiEditPanel,
	}),
);

function AiEditPanel() {
	const { toolbox } = useEditorSession();
	const [kind] = useState(() =>
		kinds.find(({ name }) => name === toolbox.open.value?.name),
	);
	const { clip, range, slider } = useClipRange();
	const [prompt, setPrompt] = useState("");
	const [chosen, setChosen] = useState<string>();
	const [from, to] = range;
	useEffect(() => {
		const end = Math.min(to, from + longestSec);
		wish = { prompt: prompt.trim(), range: [from, end] };
	}, [prompt, from, to]);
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
				<TextField
					value={prompt}
					onChange={setPrompt}
					placeholder={appStrings.describeChange}
					maxLength={longestPrompt}
					rows={2}
				/>
			)}
		</div>
	);
}
