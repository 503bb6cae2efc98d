import { useState } from "react";
import { appStrings } from "../../../l10n/appStrings.ts";
import { ValueNotifier } from "../../../platform/notifier.ts";
import { Strip } from "../../../ui/components/Strip.tsx";
import { ToolIconButton } from "../../../ui/components/ToolIconButton.tsx";
import { CropFrame } from "../../crop/CropFrame.tsx";
import {
	type CropArea,
	largestArea,
	wholePicture,
} from "../../crop/cropArea.ts";
import { type CropFormat, cropFormats } from "../../crop/cropFormats.ts";
import { OnPicture } from "../../tools/OnPicture.tsx";
import { cropClip } from "../timeline/reshapeClip.ts";
import { useEditorSession } from "../useEditorSession.ts";
import type { PanelTool } from "./tool.ts";

/** Leaves a part of a clip, drawn on its whole picture. */
export const crop: PanelTool = {
	name: "crop",
	icon: "crop",
	remoteFlag: "is_crop",
	worksOn: ["video", "photo"],
	isolatesItem: true,
	keepsOnLeave: true,
	Panel: CropPanel,
};

function CropPanel() {
	const session = useEditorSession();
	const [clip] = useState(session.selectedItem);
	const [area] = useState(() => {
		const {
			cropLeft = 0,
			cropTop = 0,
			cropRight = 1,
			cropBottom = 1,
		} = {
			...clip?.canvasTransform,
		};
		return new ValueNotifier<CropArea>({
			...{ left: cropLeft, top: cropTop },
			...{ right: cropRight, bottom: cropBottom },
		});
	});
	const [format, setFormat] = useState<CropFormat>("free");
	if (!clip) return null;
	const aspect = clip.sourceWidth / clip.sourceHeight || 1;
	/** Width by height, in fractions of the picture. */
	const ratioOf = (format: CropFormat) => {
		const shape = cropFormats[format];
		return shape && shape / aspect;
	};
	const keep = (chosen: CropArea) => {
		area.value = chosen;
		session.tryOut((project) => cropClip(project, clip.clipId, chosen));
	};
	return (
		<>
			<OnPicture toolbox={session.toolbox}>
				<CropFrame area={area} ratio={ratioOf(format)} onChange={keep} />
			</OnPicture>
			<Strip label={appStrings.crop} selected={format}>
				{(Object.keys(cropFormats) as CropFormat[]).map((name) => (
					<ToolIconButton
						key={name}
						icon={name}
						selected={name === format}
						onClick={() => {
							setFormat(name);
							const ratio = ratioOf(name);
							keep(ratio ? largestArea(ratio) : wholePicture);
						}}
					/>
				))}
			</Strip>
		</>
	);
}
