import { useEffect, useState } from "react";
import { readMask } from "../../../../../engine/mask/maskPicture.ts";
import type { Placement } from "../../../../../engine/photo/retouch/move.ts";
import type { Patch } from "../../../../../engine/photo/retouch/patch.ts";
import { sizeWithin } from "../../../../../engine/render/placement.ts";
import { appStrings } from "../../../../l10n/appStrings.ts";
import { ValueNotifier } from "../../../../platform/notifier.ts";
import { SliderRow } from "../../../../ui/components/SliderRow.tsx";
import { Tabs } from "../../../../ui/components/Tabs.tsx";
import type { ValueRange } from "../../../../ui/valueRange.ts";
import { MaskTools } from "../../../mask/MaskTools.tsx";
import type { Mask } from "../../../mask/mask.ts";
import { OnPicture } from "../../../tools/OnPicture.tsx";
import styles from "../../mask/SubjectTabs.module.css";
import { storeMask } from "../../mask/storeMask.ts";
import { useMask } from "../../mask/useMask.ts";
import type { PhotoTool } from "../../session/photoSession.ts";
import { usePhotoSession } from "../../usePhotoSession.ts";
import { sizes, type Thing, ThingLayer } from "./ThingLayer.tsx";

/** Takes a thing from its place, fills what was behind it, and lets fingers put it elsewhere. */
export const move: PhotoTool = {
	name: "move",
	icon: "mover",
	keepsOnLeave: true,
	paidAs: "move",
	Panel: MovePanel,
};

/** A thing in the air: its own mask, and the place that it has left. */
interface Lifted extends Thing {
	mask: string;
	hole: Patch;
}

const unmoved: Placement = { x: 0, y: 0, scale: 1, angle: 0 };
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
	const [placement] = useState(() => new ValueNotifier(unmoved));
	const [lifted, setLifted] = useState<Lifted>();

	const show = (thing = lifted) => {
		if (!thing) return;
		const { hole, middle } = thing;
		const isMoved = placement.value !== unmoved;
		const move = { kind: "move", ...placement.value } as const;
		session.tryEdit(
			isMoved
				? { looks: [], retouch: [{ ...move, mask: thing.mask, hole, middle }] }
				: undefined,
			{ looks: [], retouch: [{ kind: "patch", ...hole }] },
		);
	};
	const lift = async () => {
		const thing = await session.work(appStrings.move, async () => {
			const path = await storeMask(session, mask);
			if (!path) return undefined;
			const cut = {
				looks: [],
				retouch: [{ kind: "cut", mask: path } as const],
			};
			const [picture, hole] = await Promise.all([
				session.picture(cut),
				session.fill(path),
			]);
			return hole && { picture, hole, mask: path, middle: middleOf(mask) };
		});
		if (!thing) return;
		placement.value = unmoved;
		setLifted(thing);
		show(thing);
	};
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
			{lifted ? (
				<>
					<OnPicture toolbox={session.toolbox}>
						<ThingLayer
							thing={lifted}
							placement={placement}
							onMoved={() => show()}
						/>
					</OnPicture>
					<PlacementSliders placement={placement} onMoved={() => show()} />
				</>
			) : (
				<MaskTools
					mask={mask}
					toolbox={session.toolbox}
					first="touch"
					onThing={lift}
				/>
			)}
		</div>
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
	const [size] = useState(() => new ValueNotifier(100));
	const [angle] = useState(() => new ValueNotifier(0));
	useEffect(() => {
		const follow = () => {
			const { value } = placement;
			size.value = value.scale * 100;
			angle.value = value.angle > 180 ? value.angle - 360 : value.angle;
		};
		follow();
		return placement.listen(follow);
	}, [placement, size, angle]);
	const change = (change: Partial<Placement>) => {
		placement.value = { ...placement.value, ...change };
	};
	return (
		<>
			<SliderRow
				label={appStrings.scale}
				range={percent}
				value={size}
				onInput={(to) => change({ scale: to / 100 })}
				onChange={(to) => {
					change({ scale: to / 100 });
					onMoved();
				}}
			/>
			<SliderRow
				label={appStrings.rotate}
				range={degrees}
				value={angle}
				onInput={(to) => change({ angle: to })}
				onChange={(to) => {
					change({ angle: to });
					onMoved();
				}}
			/>
		</>
	);
}

/** The middle of all that is selected, in fractions of the photo. */
function middleOf({ canvas }: Mask) {
	const { width, height, alpha } = readMask(canvas, sizeWithin(canvas, 256));
	let [left, right, top, bottom] = [width, 0, height, 0];
	for (const [at, covered] of alpha.entries()) {
		if (covered < 128) continue;
		const [x, y] = [at % width, Math.floor(at / width)];
		left = Math.min(left, x);
		right = Math.max(right, x + 1);
		top = Math.min(top, y);
		bottom = Math.max(bottom, y + 1);
	}
	return { x: (left + right) / 2 / width, y: (top + bottom) / 2 / height };
}
