import { useEffect, useEffectEvent, useRef, useState } from "react";
import { wholePicture } from "../../../engine/render/placement.ts";
import { centerCropForAspect } from "../../editor/crop/centerCropForAspect.ts";
import { cropForFaces } from "../../editor/crop/cropForFaces.ts";
import { facesIn, glancePixels } from "../../editor/faces/facesIn.ts";
import { sameLengthSec } from "../../editor/video/timeline/times/filmPart.ts";
import { appStrings } from "../../l10n/appStrings.ts";
import { useMediaUrl } from "../../media/view/useMediaUrl.ts";
import { activeCompositorEngine } from "../../native/compositorEngine.ts";
import {
	newTimelineItem,
	type TimelineItem,
} from "../../project/timelineItem.ts";
import { Button } from "../../ui/components/Button.tsx";
import { showScreen } from "../../ui/overlay/dialogs.ts";
import { useLayer } from "../../ui/overlay/useLayer.ts";
import { SidePanelScreenScaffold } from "../../ui/screen/SidePanelScreenScaffold.tsx";
import { ToolPanel } from "../../ui/screen/ToolPanel.tsx";
import { TopBar } from "../../ui/screen/TopBar.tsx";
import { useLogScreen } from "../../ui/screen/useLogScreen.ts";
import type { PickedVideoAsset } from "../snapshot/slotFill.ts";
import styles from "./ChoosePart.module.css";
import { SeenFrame } from "./SeenFrame.tsx";
import { PartStrip } from "./tools/PartStrip.tsx";

interface ChoosePartProps {
	path: string;
	isImage?: boolean;
	/** Of the picture, in pixels. */
	width: number;
	height: number;
	/** The shape of the place; 0 where that can't be told. */
	aspect: number;
	durationSec: number;
	/** So long is the part that is needed. */
	partSec: number;
	/** What is seen at first. */
	first?: Partial<SeenPart>;
}

/** What is seen of a film or photo. */
export interface SeenPart {
	/** Where it begins. */
	startSec: number;
	/** Left, top, right and bottom, as shares of the picture; absent for all that has its shape. */
	crop?: PickedVideoAsset["cropRect"];
}

/**
 * Asks what of a film or photo shall be seen, before that is paid; nothing for who goes back.
 * Where there is no choice, nobody is asked.
 */
export async function choosePart(
	props: ChoosePartProps,
): Promise<SeenPart | undefined> {
	const { isImage, width, height, aspect, durationSec, partSec, first } = props;
	const isLonger = !isImage && durationSec >= partSec + sameLengthSec;
	const isWhole = centerCropForAspect(width, height, aspect) === wholePicture;
	if (!isLonger && isWhole) return { startSec: first?.startSec ?? 0 };
	return showScreen<SeenPart>(
		<ChoosePart {...props} isLonger={isLonger} isWhole={isWhole} />,
	);
}

function ChoosePart({
	path,
	isImage,
	width,
	height,
	aspect,
	durationSec,
	partSec,
	first = {},
	isLonger,
	isWhole,
}: ChoosePartProps & { isLonger: boolean; isWhole: boolean }) {
	const { close } = useLayer<SeenPart>();
	const url = useMediaUrl(path) ?? undefined;
	const film = useRef<HTMLVideoElement>(null);
	const [start, setStart] = useState(first.startSec ?? 0);
	const [strip] = useState(() =>
		newTimelineItem({
			clipId: path,
			label: "",
			startSec: 0,
			durationSec: partSec,
			fps: 30,
			contentDurationSec: durationSec,
			trimStartSec: first.startSec ?? 0,
			sourceWidth: width,
			sourceHeight: height,
		}),
	);
	const [middle] = useState(() => {
		const part = centerCropForAspect(width, height, aspect);
		return {
			...strip,
			canvasTransform: { ...strip.canvasTransform, ...part },
		};
	});
	const [item, setItem] = useState(() => withCrop(middle, first.crop));
	const isChosen = useRef(first.crop !== undefined);
	/** Where the strip has come to rest. */
	const [rest, setRest] = useState(start);
	const partAt = useEffectEvent(async (atSec: number) => {
		const engine = activeCompositorEngine();
		if (isWhole || isChosen.current || !engine) return middle;
		const seen = engine.pictureAt(path, atSec, glancePixels);
		const faces = await facesIn(seen);
		return withCrop(middle, cropForFaces({ width, height }, aspect, faces));
	});
	// People may be elsewhere in the picture in another part.
	useEffect(() => {
		let isWanted = true;
		void partAt(rest).then((part) => {
			if (isWanted && !isChosen.current) setItem(part);
		});
		return () => {
			isWanted = false;
		};
	}, [rest]);
	const done = () => {
		const { cropLeft, cropTop, cropRight, cropBottom } = item.canvasTransform;
		close({
			startSec: start,
			crop: isWhole ? undefined : [cropLeft, cropTop, cropRight, cropBottom],
		});
	};
	useLogScreen("tpl_trim");
	const keepToPart = useEffectEvent(() => {
		const { current } = film;
		if (!current || current.seeking) return;
		const at = current.currentTime;
		if (at >= start + partSec || at < start - 0.1) current.currentTime = start;
	});
	// Its end may come between two of the film's own reports.
	useEffect(() => {
		const look = setInterval(keepToPart, 50);
		return () => clearInterval(look);
	}, []);
	return (
		<SidePanelScreenScaffold
			bar={<TopBar title={isLonger ? appStrings.trim : appStrings.crop} />}
			panel={
				<ToolPanel>
					<div className={styles.panel}>
						{!isWhole && <p>{appStrings.dragAndResize}</p>}
						{isLonger && (
							<PartStrip
								item={strip}
								path={path}
								partSec={partSec}
								onMove={(seconds) => {
									setStart(seconds);
									const { current } = film;
									if (current && !current.seeking)
										current.currentTime = seconds;
								}}
								onRest={(seconds) => {
									setStart(seconds);
									setRest(seconds);
								}}
							/>
						)}
						<Button size="large" wide onClick={done}>
							{appStrings.continueLabel}
						</Button>
					</div>
				</ToolPanel>
			}
		>
			<div className={styles.picture}>
				<SeenFrame
					item={item}
					aspect={isWhole ? width / height : aspect}
					onChange={(moved) => {
						isChosen.current = true;
						setItem(moved);
					}}
				>
					{(style) =>
						isImage ? (
							<img src={url} alt="" style={style} draggable={false} />
						) : (
							<video
								ref={film}
								src={url}
								style={style}
								muted
								autoPlay
								loop
								playsInline
							/>
						)
					}
				</SeenFrame>
			</div>
		</SidePanelScreenScaffold>
	);
}

/** The same clip, which shows this part of its picture. */
export function withCrop(
	item: TimelineItem,
	crop: SeenPart["crop"],
): TimelineItem {
	if (!crop) return item;
	const [cropLeft, cropTop, cropRight, cropBottom] = crop;
	return {
		...item,
		canvasTransform: {
			...item.canvasTransform,
			...{ cropLeft, cropTop, cropRight, cropBottom },
		},
	};
}
