import { useState } from "react";
import { wholePhoto } from "../../../../engine/photo/photoEdit.ts";
import { appStrings } from "../../../l10n/appStrings.ts";
import { ValueNotifier } from "../../../platform/notifier.ts";
import { Strip } from "../../../ui/components/Strip.tsx";
import { ToolIconButton } from "../../../ui/components/ToolIconButton.tsx";
import { CropFormatButtons } from "../../crop/CropFormatButtons.tsx";
import { CropFrame } from "../../crop/CropFrame.tsx";
import {
	type CropArea,
	largestArea,
	mirroredArea,
	turnedArea,
	wholePicture,
} from "../../crop/cropArea.ts";
import {
	type CropFormat,
	cropFormats,
	lyingFormat,
} from "../../crop/cropFormats.ts";
import { OnPicture } from "../../tools/OnPicture.tsx";
import type { PhotoTool } from "../session/photoSession.ts";
import { usePhotoSession } from "../usePhotoSession.ts";
import { useWholeInSight } from "../useWholeInSight.ts";

/** Leaves a part of the photo, turns it by quarters and mirrors it. */
export const cropRotate: PhotoTool = {
	name: "cropRotate",
	icon: "cropRoterate",
	remoteFlag: "is_crop",
	keepsOnLeave: true,
	Panel: CropRotatePanel,
};

interface Turned {
	quarterTurns: 0 | 1 | 2 | 3;
	mirrored: boolean;
}

function CropRotatePanel() {
	const session = usePhotoSession();
	useWholeInSight();
	const [before] = useState(session.size.value);
	const [turned, setTurned] = useState<Turned>(wholePhoto);
	const [format, setFormat] = useState<CropFormat>("free");
	/** Turning changes the format, too, but its own button stays under the finger. */
	const [tapped, setTapped] = useState(format);
	const [area] = useState(() => new ValueNotifier<CropArea>(wholePicture));

	const aspectOf = ({ quarterTurns }: Turned) =>
		quarterTurns % 2
			? before.height / before.width
			: before.width / before.height;
	/** Width by height, in fractions of the photo as it is turned. */
	const ratioOf = (format: CropFormat, turned: Turned) => {
		const shape = cropFormats[format];
		return shape && shape / aspectOf(turned);
	};
	const show = (kept: CropArea, turned: Turned) => {
		area.value = kept;
		const isWhole = Object.entries(wholePicture).every(
			([side, at]) => kept[side as keyof CropArea] === at,
		);
		const shape = { ...wholePhoto, ...turned };
		const isSame = isWhole && !turned.quarterTurns && !turned.mirrored;
		session.tryEdit(
			isSame
				? undefined
				: { looks: [], shape: { ...shape, ...cropBeforeTurn(kept, turned) } },
			{ looks: [], shape },
		);
	};
	const choose = (format: CropFormat) => {
		setFormat(format);
		setTapped(format);
		const ratio = ratioOf(format, turned);
		show(ratio ? largestArea(ratio) : wholePicture, turned);
	};
	/** What is kept turns with the photo. */
	const turn = (next: Turned, kept: CropArea) => {
		setTurned(next);
		if (next.quarterTurns % 2 !== turned.quarterTurns % 2)
			setFormat(lyingFormat(format));
		show(kept, next);
	};
	const { quarterTurns, mirrored } = turned;
	return (
		<>
			<OnPicture toolbox={session.toolbox}>
				<CropFrame
					area={area}
					ratio={ratioOf(format, turned)}
					onChange={(kept) => show(kept, turned)}
				/>
			</OnPicture>
			<Strip label={appStrings.crop} selected={tapped}>
				<ToolIconButton
					icon="rotateVideo"
					onClick={() =>
						turn(
							{
								mirrored,
								quarterTurns: ((quarterTurns + 1) %
									4) as Turned["quarterTurns"],
							},
							turnedArea(area.value),
						)
					}
				/>
				<ToolIconButton
					icon="mirror"
					selected={mirrored}
					onClick={() =>
						turn(
							{
								mirrored: !mirrored,
								// The photo as it stands changes sides, however it is turned.
								quarterTurns: ((4 - quarterTurns) %
									4) as Turned["quarterTurns"],
							},
							mirroredArea(area.value),
						)
					}
				/>
				<CropFormatButtons chosen={format} onChoose={choose} />
			</Strip>
		</>
	);
}

/** Where a part of the turned photo lies in the photo itself. */
function cropBeforeTurn(
	{ left, top, right, bottom }: CropArea,
	{ quarterTurns, mirrored }: Turned,
) {
	let sides = [left, top, right, bottom] as [number, number, number, number];
	for (let turn = 0; turn < quarterTurns; turn++) {
		const [left, top, right, bottom] = sides;
		sides = [top, 1 - right, bottom, 1 - left];
	}
	const [cropLeft, cropTop, cropRight, cropBottom] = sides;
	return {
		cropLeft: mirrored ? 1 - cropRight : cropLeft,
		cropRight: mirrored ? 1 - cropLeft : cropRight,
		cropTop,
		cropBottom,
	};
}
