/*
 * Crops one clip with a frame on its whole picture, the area being held in fractions of that
 * picture. Both a chosen format and a drag of the frame end in `keep`, which moves the frame and
 * tries the crop out on the project. With "ratio", the film's own format changes together with the
 * clip.
 */
import { useState } from "react";
import { isOnSide } from "../../../../engine/protocol/standing.ts";
import { appStrings } from "../../../l10n/appStrings.ts";
import { ValueNotifier } from "../../../platform/notifier.ts";
import { Strip } from "../../../ui/components/Strip.tsx";
import { ToolIconButton } from "../../../ui/components/ToolIconButton.tsx";
import { CropFormatButtons } from "../../crop/CropFormatButtons.tsx";
import { CropFrame } from "../../crop/CropFrame.tsx";
import {
	type CropArea,
	largestArea,
	wholePicture,
} from "../../crop/cropArea.ts";
import { type CropFormat, cropFormats } from "../../crop/cropFormats.ts";
import { OnPicture } from "../../tools/OnPicture.tsx";
import { standingOf } from "../timeline/canvas/clipStanding.ts";
import {
	type VideoFormat,
	videoFormats,
	withFormat,
} from "../timeline/edits/canvasFormat.ts";
import { cropClip } from "../timeline/edits/reshapeClip.ts";
import { useEditorSession } from "../useEditorSession.ts";
import styles from "./crop.module.css";
import type { PanelTool } from "./tool.ts";
import { FormatStrip } from "./videoAspectRatio.tsx";

/** Leaves a part of a clip, drawn on its whole picture. */
export const crop: PanelTool = {
	name: "crop",
	icon: "crop",
	remoteFlag: "is_crop",
	worksOn: ["video", "photo", "videoOverlay", "photoOverlay"],
	isolatesItem: true,
	hidesTimeline: true,
	keepsOnLeave: true,
	Panel: CropPanel,
};

function CropPanel() {
	const session = useEditorSession();
	const [clip] = useState(session.selectedItem);
	// Starts from the crop that the clip already has; without one, 0 to 1 both ways is the whole
	// picture.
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
			left: cropLeft,
			top: cropTop,
			right: cropRight,
			bottom: cropBottom,
		});
	});
	const [format, setFormat] = useState<CropFormat | "ratio">("free");
	/** Of the film, where the clip shall fill it. */
	const [film, setFilm] = useState<VideoFormat>();
	if (!clip) return null;
	// Sizes of 0 by 0 would give NaN, which becomes 1 here.
	const aspect = clip.sourceWidth / clip.sourceHeight || 1;
	/** Of the picture as it was filmed, where the clip may lie on its side. */
	const shapeOf = (format: CropFormat | "ratio", film?: VideoFormat) => {
		// "ratio" has no shape until a film format is chosen, too.
		const shape =
			format === "ratio" ? film && videoFormats[film] : cropFormats[format];
		// For 9:16 on a picture that lies on its side, 0.5625 becomes 1.78, as the crop is made
		// before the turn.
		return shape && isOnSide(standingOf(clip)) ? 1 / shape : shape;
	};
	/** Width by height, in fractions of the picture. */
	const shape = shapeOf(format, film);
	// The film's format is set before the crop, so `cropClip` gets a project that already has it.
	const keep = (chosen: CropArea, film: VideoFormat | undefined) => {
		area.value = chosen;
		session.tryOut((project) =>
			cropClip(film ? withFormat(project, film) : project, clip.clipId, chosen),
		);
	};
	const choose = (format: CropFormat | "ratio", film?: VideoFormat) => {
		setFormat(format);
		setFilm(film);
		// Worked out from the arguments, as the state set above is seen only at the next render.
		const shape = shapeOf(format, film);
		// A square on a 16:9 picture has the ratio 1 / 1.78 = 0.5625 in fractions: all of the
		// height takes 0.5625 of the width.
		keep(shape ? largestArea(shape / aspect) : wholePicture, film);
	};
	return (
		<>
			<OnPicture toolbox={session.toolbox}>
				<CropFrame
					area={area}
					ratio={shape && shape / aspect}
					onChange={(area) => keep(area, film)}
				/>
			</OnPicture>
			<div className={styles.rows}>
				{format === "ratio" && (
					<FormatStrip
						chosen={film}
						onChoose={(film) => choose("ratio", film)}
					/>
				)}
				<Strip label={appStrings.crop} selected={format}>
					{clip.isVideoOverlay === undefined && (
						<ToolIconButton
							icon="ratio"
							selected={format === "ratio"}
							onClick={() => choose("ratio")}
						/>
					)}
					<CropFormatButtons chosen={format} onChoose={choose} />
				</Strip>
			</div>
		</>
	);
}
