import { type ReactNode, useMemo, useState } from "react";
import type { Size } from "../../../engine/render/placement.ts";
import { appStrings } from "../../l10n/appStrings.ts";
import { ValueNotifier } from "../../platform/notifier.ts";
import { SliderRow } from "../../ui/components/SliderRow.tsx";
import { Strip } from "../../ui/components/Strip.tsx";
import { ToolIconButton } from "../../ui/components/ToolIconButton.tsx";
import { amount } from "../../ui/valueRange.ts";
import { CropFormatButtons } from "../crop/CropFormatButtons.tsx";
import { CropFrame } from "../crop/CropFrame.tsx";
import { type CropFormat, cropFormats } from "../crop/cropFormats.ts";
import {
	type AreaAround,
	areaIn,
	type FramedPhoto,
	frameAround,
	holdsPhoto,
	wholeRoom,
} from "./beyondSides.ts";

/** What a picture shall show beyond its sides, as the user has it. */
interface Expansion {
	/** Nothing when the frame is no larger than the picture. */
	beyond?: AreaAround;
	/** What is seen meanwhile: all that the frame may reach. Nothing after `startAnew`. */
	room?: AreaAround;
	/** Lies over the picture with its room. */
	frame: ReactNode;
	/** For the panel: how much margin there is, where that can be chosen. */
	margin: ReactNode;
	/** For the panel, too: what the frame may look like. */
	shapes: ReactNode;
	/** The picture has it now: there is no frame until the user asks for more. */
	startAnew: (picture: Size) => void;
}

/** "ratio" is the picture's own shape, with a margin. */
type Shape = CropFormat | "ratio";

/** At the end of the slider the picture is half as wide as its frame. */
const largerBy = (margin: number) => 1 / (1 - margin / 200);
const marginOf = (larger: number) => Math.min(100, 200 * (1 - 1 / larger));

/**
 * Lets the user draw a frame around a picture: of its own shape, of another one, or freely.
 * While a finger changes the margin, `touchRoom` shows the picture with that room.
 */
export function useExpansion(
	picture: Size,
	touchRoom: (room: AreaAround) => void,
	/** The picture is shown turned by a quarter: so is what its frame looks like. */
	isOnSide = false,
): Expansion {
	const [shape, setShape] = useState<Shape>("ratio");
	const [framed, setFramed] = useState(() => frameAround(1));
	const [area] = useState(() => new ValueNotifier(framed.frame));
	const [margin] = useState(() => new ValueNotifier(0));
	const [isDone, setDone] = useState(false);
	const { room, ratio } = framed;
	const shown = useMemo(() => wholeRoom(room), [room]);
	const beyond = areaIn(framed.frame, room, picture);

	const frameOf = (shape: Shape, { width, height }: Size): FramedPhoto => {
		if (shape === "ratio") return frameAround(1, largerBy(margin.value));
		const sides = cropFormats[shape];
		const own = sides && isOnSide ? 1 / sides : sides;
		return frameAround(own && own / (width / height));
	};
	const put = (next: FramedPhoto) => {
		area.value = next.frame;
		setFramed(next);
		setDone(false);
	};
	const choose = (shape: Shape, around = picture) => {
		margin.value = 0;
		setShape(shape);
		put(frameOf(shape, around));
	};
	return {
		beyond: beyond.width > 1 || beyond.height > 1 ? beyond : undefined,
		room: isDone ? undefined : shown,
		startAnew: (picture) => {
			choose(shape, picture);
			setDone(true);
		},
		frame: !isDone && (
			<CropFrame
				area={area}
				ratio={ratio}
				onChange={(frame) => {
					// What would cut something off springs back.
					if (!holdsPhoto(frame, room)) {
						area.value = framed.frame;
						return;
					}
					setFramed({ ...framed, frame });
					margin.value = marginOf(areaIn(frame, room, picture).width);
				}}
			/>
		),
		margin: shape === "ratio" && (
			<SliderRow
				label={appStrings.margin}
				range={amount}
				value={margin}
				onInput={() => {
					const next = frameOf(shape, picture);
					area.value = next.frame;
					touchRoom(wholeRoom(next.room));
				}}
				onChange={() => put(frameOf(shape, picture))}
			/>
		),
		shapes: (
			<Strip label={appStrings.expand} selected={shape}>
				<ToolIconButton
					icon="ratio"
					selected={shape === "ratio"}
					onClick={() => choose("ratio")}
				/>
				<CropFormatButtons chosen={shape} onChoose={choose} />
			</Strip>
		),
	};
}
