import { appStrings } from "../../../l10n/appStrings.ts";
import type { ProjectState } from "../../../project/projectDocument.ts";
import { Strip } from "../../../ui/components/Strip.tsx";
import { ToolIconButton } from "../../../ui/components/ToolIconButton.tsx";
import type { IconName } from "../../../ui/icons/drawings.ts";
import { useValueOf } from "../../../ui/useNotifier.ts";
import type { EditorSession } from "../session/editorSession.ts";
import { glide } from "../session/glide.ts";
import { tellOfBars } from "../session/tellOfBars.ts";
import {
	formatOf,
	type VideoFormat,
	withCanvas,
	withFormat,
} from "../timeline/edits/canvasFormat.ts";
import { useEditorSession } from "../useEditorSession.ts";
import type { PanelTool } from "./tool.ts";

const glideMs = 250;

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
				const before = session.project.value;
				session.change((project) => withFormat(project, format));
				glideFrom(session, before);
				tellOfBars(session.project.value);
				void session.sync.scheduleTimelineSync();
			}}
		/>
	);
}

/** The picture and the place that it has on the screen take on their new shape together. */
function glideFrom(session: EditorSession, from: ProjectState): void {
	const { canvasWidth = 0, canvasHeight = 0 } = from;
	const place =
		session.toolbox.picture.value?.closest<HTMLElement>("[data-canvas]");
	if (!canvasWidth || !canvasHeight || !place) return;
	glide(session, glideMs, (project, rest) => {
		const between = (to = 0, from: number) => to + (from - to) * rest;
		const width = between(project.canvasWidth, canvasWidth);
		const height = between(project.canvasHeight, canvasHeight);
		place.style.setProperty("--ratio", `${width / height}`);
		return withCanvas(from, width, height);
	});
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
