import { appStrings } from "../../../l10n/appStrings.ts";
import { Strip } from "../../../ui/components/Strip.tsx";
import { ToolIconButton } from "../../../ui/components/ToolIconButton.tsx";
import type { IconName } from "../../../ui/icons/drawings.ts";
import { useValueOf } from "../../../ui/useNotifier.ts";
import {
	formatOf,
	type VideoFormat,
	withFormat,
} from "../timeline/canvasFormat.ts";
import { useEditorSession } from "../useEditorSession.ts";
import type { PanelTool } from "./tool.ts";

/** The film's format: that of where it will be shown. */
export const videoAspectRatio: PanelTool = {
	name: "videoAspectRatio",
	icon: "videoAspectRatio",
	worksUnselected: true,
	handles: "everything",
	Panel: FormatPanel,
};

const icons: Record<VideoFormat, IconName> = {
	original: "ratio",
	oneOne: "oneOne",
	fourFive: "fiveFour",
	nineSixteen: "story",
	sixteenNine: "sixteenNine",
	fourThree: "fourThree",
	threeTwo: "threeTwo",
};

const labels: Partial<Record<VideoFormat, string>> = {
	fourFive: "4:5",
	nineSixteen: "9:16",
};

function FormatPanel() {
	const session = useEditorSession();
	return (
		<FormatStrip
			chosen={useValueOf(session.project, formatOf)}
			onChoose={(format) => {
				session.change((project) => withFormat(project, format));
				void session.sync.scheduleTimelineSync();
			}}
		/>
	);
}

interface FormatStripProps {
	chosen: VideoFormat | undefined;
	onChoose: (format: VideoFormat) => void;
}

export const FormatStrip = ({ chosen, onChoose }: FormatStripProps) => (
	<Strip label={appStrings.aspectRatio} selected={chosen}>
		{(Object.keys(icons) as VideoFormat[]).map((format) => (
			<ToolIconButton
				key={format}
				icon={icons[format]}
				label={format === "original" ? appStrings.original : labels[format]}
				selected={format === chosen}
				onClick={() => onChoose(format)}
			/>
		))}
	</Strip>
);
