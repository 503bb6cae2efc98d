/*
 * Lifts a selected thing out of the photo, patches the hole and puts the thing wherever it is
 * dragged. The panel shows mask tools until something is lifted, then the thing with its sliders.
 * Fingers and sliders write the same placement notifier, and once they let go, its history records
 * the place and has the session try the matching edit. Each lift begins a history of its own.
 */
import { useEffect, useState } from "react";
import type { Placement } from "../../../../../engine/photo/retouch/move.ts";
import { appStrings } from "../../../../l10n/appStrings.ts";
import { ValueNotifier } from "../../../../platform/notifier.ts";
import { SliderRow } from "../../../../ui/components/SliderRow.tsx";
import { Tabs } from "../../../../ui/components/Tabs.tsx";
import type { ValueRange } from "../../../../ui/valueRange.ts";
import { atRest } from "../../../../ui/zoom/viewTransform.ts";
import { MaskTools } from "../../../mask/MaskTools.tsx";
import { TappedThings } from "../../../mask/tappedThings.ts";
import { OnPicture } from "../../../tools/OnPicture.tsx";
import { WordsRow } from "../../../tools/ToolWords.tsx";
import { useBeforeKeep } from "../../../tools/useBeforeKeep.ts";
import { lookAtPhoto } from "../../mask/lookAtPhoto.ts";
import styles from "../../mask/SubjectTabs.module.css";
import { useMask } from "../../mask/useMask.ts";
import type { PhotoTool } from "../../session/photoSession.ts";
import { usePhotoSession } from "../../usePhotoSession.ts";
import { Placements } from "./placements.ts";
import { sizes, type Thing, ThingLayer } from "./ThingLayer.tsx";
import { type TakenOut, takeOut } from "./takeOut.ts";

/** Takes a thing from its place, fills what was behind it, and lets fingers put it elsewhere. */
export const move: PhotoTool = {
	name: "move",
	icon: "mover",
	keepsOnLeave: true,
	paidAs: "move",
	Panel: MovePanel,
};

interface Lifted extends TakenOut {
	placements: Placements;
}

const unmoved: Placement = { x: 0, y: 0, scale: 1, angle: 0 };
/**
 * Derived from the limits for fingers, so both ways of sizing end at the same 50 and 200 percent.
 */
const percent: ValueRange = {
	min: sizes.smallest * 100,
	max: sizes.largest * 100,
	neutral: 100,
	unit: "%",
};
const degrees: ValueRange = { min: -180, max: 180, neutral: 0 };

function MovePanel() {
	const session = usePhotoSession();
	const mask = useMask();
	const [taps] = useState(
		() => new TappedThings(mask, lookAtPhoto(session), "things"),
	);
	const [lifted, setLifted] = useState<Lifted>();

	// The patch for the hole is passed in either case. Without a placement there is no move edit,
	// which is also what Placements reports when undo leads back to the start.
	const show = ({ files, middle }: TakenOut, placement?: Placement) =>
		session.tryEdit(
			placement && {
				looks: [],
				retouch: [{ kind: "move", ...placement, ...files, middle }],
			},
			{ looks: [], retouch: [{ kind: "patch", ...files.hole }] },
		);
	const lift = async () => {
		const thing = await session.work(appStrings.move, () =>
			takeOut(session, mask, taps),
		);
		// Who has closed the tool meanwhile would see a hole that isn't kept.
		if (!thing || session.toolbox.open.value !== move) return;
		// Each history is tied to the thing it was made for, so its callback needs to be given
		// only the place.
		const placements = new Placements(unmoved, (placement) =>
			show(thing, placement),
		);
		setLifted({ ...thing, placements });
		// From now on two fingers size the thing: they couldn't zoom out any more.
		session.view.value = atRest;
		// A new history doesn't report its first place, so the patched hole has to be shown from
		// here.
		show(thing);
		if (thing.isDoubtful) session.toolbox.refuse(appStrings.hardToFill);
	};
	// What was painted is to be moved: ✓ lifts it, and keeps where it was put when it is tapped again.
	useBeforeKeep(session.toolbox, async () => {
		// True means that nothing is left to lift. The first call with a painted mask lifts and
		// answers false; the next one finds the thing lifted and answers true.
		if (lifted || mask.isEmpty.value) return true;
		await lift();
		return false;
	});
	// Drops the thing along with its history and takes back the tried edit. The mask belongs to
	// the panel, so the selection isn't dropped with them.
	const select = () => {
		setLifted(undefined);
		session.tryEdit(undefined);
	};
	return (
		<div className={styles.panel}>
			<Tabs
				segmented
				label={appStrings.move}
				tabs={[
					{ id: "selection", label: appStrings.selectArea },
					{ id: "move", label: appStrings.move },
				]}
				selected={lifted ? "move" : "selection"}
				onSelect={(tab) => (tab === "move" ? void lift() : select())}
			/>
			<div className={styles.room}>
				{lifted ? (
					<Placing thing={lifted} placements={lifted.placements} />
				) : (
					<MaskTools
						mask={mask}
						toolbox={session.toolbox}
						first="touch"
						taps={taps}
						onThing={lift}
						hints={{ touch: appStrings.tapWhatMoves }}
					/>
				)}
			</div>
		</div>
	);
}

/** The thing under the fingers, whose single moves can be taken back. */
function Placing({
	thing,
	placements,
}: {
	thing: Thing;
	placements: Placements;
}) {
	const { toolbox } = usePhotoSession();
	// The toolbox has these steps only while a thing is being placed; going back to selecting
	// unmounts this and withdraws them.
	useEffect(() => {
		toolbox.steps.value = placements;
		return () => {
			toolbox.steps.value = undefined;
		};
	}, [toolbox, placements]);
	const moved = {
		placement: placements.now,
		// Wrapped in a function because keep uses private fields and would throw if called without
		// its object.
		onMoved: () => placements.keep(),
	};
	return (
		<>
			<OnPicture toolbox={toolbox}>
				<ThingLayer thing={thing} {...moved} />
			</OnPicture>
			<PlacementSliders {...moved} />
		</>
	);
}

/** Size and angle, which also two fingers on the thing change. */
function PlacementSliders({
	placement,
	onMoved,
}: {
	placement: ValueNotifier<Placement>;
	onMoved: () => void;
}) {
	const { toolbox } = usePhotoSession();
	// The sliders count in percent and degrees, so they need notifiers of their own, which follow
	// the placement.
	const [size] = useState(() => new ValueNotifier(100));
	const [angle] = useState(() => new ValueNotifier(0));
	useEffect(() => {
		const follow = () => {
			const { value } = placement;
			size.value = value.scale * 100;
			// Two fingers leave angles from 0 up to 360, but the slider ends at 180: 270 is shown
			// as -90, and 180 stays.
			angle.value = value.angle > 180 ? value.angle - 360 : value.angle;
		};
		follow();
		return placement.listen(follow);
	}, [placement, size, angle]);
	// It has to be a new object: keep tells places apart by identity, so one changed in place
	// would pass for unmoved and never get a step.
	const change = (change: Partial<Placement>) => {
		placement.value = { ...placement.value, ...change };
	};
	return (
		<>
			<WordsRow toolbox={toolbox} hint={appStrings.dragAndResize}>
				<SliderRow
					label={appStrings.scale}
					range={percent}
					value={size}
					onInput={(to) => change({ scale: to / 100 })}
					onChange={(to) => {
						// The final value must be in the placement before onMoved, since keep
						// records what it finds there.
						change({ scale: to / 100 });
						onMoved();
					}}
				/>
			</WordsRow>
			<SliderRow
				label={appStrings.rotate}
				range={degrees}
				value={angle}
				onInput={(to) => change({ angle: to })}
				onChange={(to) => {
					// Negative angles are stored as they come; the next turn with two fingers
					// brings -90 to 270.
					change({ angle: to });
					onMoved();
				}}
			/>
		</>
	);
}
