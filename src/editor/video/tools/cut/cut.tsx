/*
 * Lets the user choose what is around a clip's subject: a colour, a photo, an outline, a trail or,
 * for overlays, nothing. A backdrop or effect is previewed by ReplacedWall, and `begin` starts the
 * matching job once the panel is kept. Transparency goes another way: `makeClear` looks for a
 * green wall in the picture in sight, is content with the clip's flag where there is one, and
 * otherwise finishes the tool itself to have the subject cut out.
 */
import { useEffect, useRef, useState } from "react";
import type { Around } from "../../../../../engine/models/filmSubject/aroundSubject.ts";
import { appStrings } from "../../../../l10n/appStrings.ts";
import { pickMedia } from "../../../../media/gallery/pickMedia.ts";
import {
	changeItem,
	type ProjectState,
} from "../../../../project/projectDocument.ts";
import {
	isPicture,
	type TimelineItem,
} from "../../../../project/timelineItem.ts";
import { ToolIconButton } from "../../../../ui/components/ToolIconButton.tsx";
import {
	handleProcessUiError,
	processUi,
} from "../../../../ui/process/processUi.ts";
import { ColorStrip } from "../../../tools/ColorStrip.tsx";
import { OnPicture } from "../../../tools/OnPicture.tsx";
import { useWhenKept } from "../../../tools/useWhenKept.ts";
import { pictureInSight } from "../../clipJobs/byPhone/pictureInSight.ts";
import type { EditorSession } from "../../session/editorSession.ts";
import { useEditorSession } from "../../useEditorSession.ts";
import { useClipRange } from "../controls/useClipRange.tsx";
import type { PanelTool } from "../tool.ts";
import { type Backdrop, backdropOf } from "./backdrop.ts";
import styles from "./cut.module.css";
import { ReplacedWall } from "./ReplacedWall.tsx";
import {
	drawAroundSubject,
	isolateSubject,
	replaceWall,
} from "./replaceWall.ts";
import { showsGreenWall } from "./showsGreenWall.ts";

/** Puts another background behind the subject, or none where there is a film behind. */
export const cut: PanelTool = {
	name: "cut",
	icon: "bgdImage2",
	worksOn: ["video", "photo", "videoOverlay", "photoOverlay"],
	makesVersion: true,
	paidAs: "cut",
	isolatesItem: "clips",
	hidesTimeline: true,
	Panel: CutPanel,
};

function CutPanel() {
	const session = useEditorSession();
	const [clip] = useState(session.selectedItem);
	const [isClear, setClear] = useState(clip?.chromaKeyTransparent ?? false);
	const [behind, setBehind] = useState<Backdrop>();
	const [around, setAround] = useState<Around>();
	// An effect wins over a backdrop, so choosing a backdrop has to clear `around` as well.
	const scene = around ?? behind;
	// Here the part is the whole clip at first, not what follows the playhead.
	const { range, slider } = useClipRange([0, clip?.durationSec ?? 0]);
	// A picture of one's own is a large one.
	useEffect(() => () => behind?.picture.close(), [behind]);
	/** The subject has to be found in each picture: there is no wall behind it. */
	const isAlone = useRef(false);
	// The lone subject comes first, as `makeClear` has cleared both kinds of scene by then. With
	// no scene there is no job to start: the flag that was tried out is all, hence true.
	const begin = async () => {
		if (!clip) return false;
		const { clipId } = clip;
		if (isAlone.current) return isolateSubject(session, clipId);
		if (around) return drawAroundSubject(session, clipId, around, range);
		if (!behind) return true;
		// The job gets a bitmap of its own, since `behind.picture` is closed when the panel goes.
		const picture = await createImageBitmap(behind.picture);
		return replaceWall(session, clipId, picture, range);
	};
	/** Whether it still looks for a green wall: ✓ would keep a subject that nobody cuts out. */
	const [isLooking, setLooking] = useState(false);
	// A new empty object for each choice; only its identity counts, so an answer can tell whether
	// its choice is still the last.
	const lastChoice = useRef<object>(undefined);
	useEffect(() => {
		const { isWorking } = session.toolbox;
		isWorking.value = isLooking;
		// Frees ✓ again if the panel goes while the search is still running.
		return () => {
			isWorking.value = false;
		};
	}, [session, isLooking]);
	// An overlay that was already transparent when the panel opened is no change, so it alone
	// gives nothing to keep.
	const isCutOut = isClear && !clip?.chromaKeyTransparent;
	useWhenKept(session.toolbox, begin, scene !== undefined || isCutOut);
	if (!clip) return null;

	const cleared = (chromaKeyTransparent: boolean) => (project: ProjectState) =>
		changeItem(project, clip.clipId, (item) => ({
			...item,
			chromaKeyTransparent,
		}));
	// Each kind of choice begins here: a search under way loses its claim to be the last and no
	// longer holds ✓ back.
	const beginChoice = () => {
		const choice = {};
		lastChoice.current = choice;
		setLooking(false);
		return choice;
	};
	const chooseAround = (chosen: Around) => {
		beginChoice();
		setBehind(undefined);
		setAround(chosen);
		session.tryOut((project) => project);
	};
	const choose = async (color: string | Blob) => {
		beginChoice();
		setAround(undefined);
		setBehind(await backdropOf(color));
		session.tryOut((project) => project);
	};
	const choosePicture = async () => {
		// Whoever picks nothing keeps the choice made before.
		const [picture] = await pickMedia("image/*");
		if (picture) await processUi(() => choose(picture));
	};
	const makeClear = async (clear: boolean) => {
		const choice = beginChoice();
		setAround(undefined);
		setBehind(undefined);
		setClear(clear);
		session.tryOut(cleared(clear));
		if (!clear) return;
		setLooking(true);
		// Without a wall, too, the subject can be found.
		const looking = isFilmedBeforeWall(session, clip).catch(() => false);
		// A look that has failed counts as no wall, so the subject is searched for instead.
		const hasWall = await session.toolbox.whileOpen(looking);
		// Another tap has called it off.
		if (hasWall === undefined || lastChoice.current !== choice) return;
		setLooking(false);
		// With a wall the flag that was tried out is enough, and the user can go on choosing.
		if (hasWall) return;
		session.tryOut((project) => project);
		// A ref, so that `begin` sees it at once, without another render before `finish`.
		isAlone.current = true;
		session.toolbox.isWanted.value = true;
		await session.toolbox.finish();
		// Whoever doesn't want it for its price is still here.
		isAlone.current = false;
		session.toolbox.isWanted.value = false;
		// The button is no longer selected, so the next tap on it asks for transparency anew.
		setClear(false);
	};
	return (
		<div className={styles.panel}>
			{scene && (
				<OnPicture toolbox={session.toolbox}>
					<ReplacedWall
						clip={clip}
						scene={scene}
						onFailure={(error) => {
							// Another tap tries again.
							setAround(undefined);
							// With both cleared there is no scene, which takes ReplacedWall away
							// and ends its engine and room.
							setBehind(undefined);
							void handleProcessUiError(error);
						}}
					/>
				</OnPicture>
			)}
			{scene && slider}
			<div className={styles.backgrounds}>
				<ColorStrip
					label={appStrings.background}
					chosen={behind?.color}
					onChoose={(color) => void choose(color)}
				>
					{clip.isVideoOverlay !== undefined && (
						<ToolIconButton
							icon="transparent"
							selected={isClear && !scene}
							onClick={() => void makeClear(!isClear || scene !== undefined)}
						/>
					)}
					<ToolIconButton
						icon="bgdImage"
						label={appStrings.photo}
						selected={behind !== undefined && !behind.color}
						onClick={() => void choosePicture()}
					/>
					<ToolIconButton
						icon="outlined"
						selected={around === "outline"}
						onClick={() => chooseAround("outline")}
					/>
					{!isPicture(clip) && (
						<ToolIconButton
							icon="trail"
							selected={around === "trail"}
							onClick={() => chooseAround("trail")}
						/>
					)}
				</ColorStrip>
			</div>
			{scene && !isPicture(clip) && (
				<p className={styles.note}>{appStrings.partsMayBeMissing}</p>
			)}
		</div>
	);
}

/** Then the wall need only be left out. */
async function isFilmedBeforeWall(
	session: EditorSession,
	clip: TimelineItem,
): Promise<boolean> {
	// Photos aren't looked at for a wall: their subject is cut out directly.
	if (isPicture(clip)) return false;
	const seen = await pictureInSight(session, clip);
	const hasWall = showsGreenWall(seen);
	// The answer is a plain boolean, so the picture's memory can be given back before it is
	// returned.
	seen.close();
	return hasWall;
}
