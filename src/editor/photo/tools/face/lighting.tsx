/*
 * Lights a face with a lamp that is dragged on the picture, and two sliders for strength and size.
 * Place, size and strength live in notifiers made once for the panel. A drag or a slider writes
 * one of them and then calls `shine`, which reads all three and has the session try a new
 * `lighting` retouch. The lamp follows its notifier directly, without a render.
 */
import { useEffect, useEffectEvent, useRef, useState } from "react";
import type { FoundFace } from "../../../../../engine/models/faces/findFaces.ts";
import { appStrings } from "../../../../l10n/appStrings.ts";
import { ValueNotifier } from "../../../../platform/notifier.ts";
import { SliderRow } from "../../../../ui/components/SliderRow.tsx";
import { amount } from "../../../../ui/valueRange.ts";
import { followFinger } from "../../../../ui/zoom/followFinger.ts";
import { OnPicture } from "../../../tools/OnPicture.tsx";
import { FacePicker } from "../../faces/FacePicker.tsx";
import type { PhotoTool } from "../../session/photoSession.ts";
import { usePhotoSession } from "../../usePhotoSession.ts";
import styles from "./lighting.module.css";

/** A lamp before a face; a finger moves it. */
export const lighting: PhotoTool = {
	name: "lighting",
	icon: "light",
	remoteFlag: "is_facial",
	Panel: () => <FacePicker>{(face) => <LampPanel face={face} />}</FacePicker>,
};

/**
 * Takes the place of the face's box when there is none, in the same fractions of the picture.
 */
const wholePicture = { x: 0, y: 0, width: 1, height: 1 };

function LampPanel({ face }: { face?: FoundFace }) {
	const session = usePhotoSession();
	// Above and left of the middle of the face: a box at 0.4, 0.2 that is 0.2 wide and 0.4 high
	// puts the lamp at 0.45, 0.26. This is worked out once, so a later render does not take the
	// lamp away from where the finger left it.
	const [lamp] = useState(() => {
		const { x, y, width, height } = face?.box ?? wholePicture;
		return new ValueNotifier({ x: x + width * 0.25, y: y + height * 0.15 });
	});
	const [size] = useState(() => new ValueNotifier(50));
	const [value] = useState(() => new ValueNotifier(50));
	// At a strength of 0 the session gets false instead of a retouch without effect.
	const shine = () =>
		face &&
		session.tryRetouch(
			value.value > 0 && {
				kind: "lighting",
				mesh: face.points,
				...lamp.value,
				size: size.value,
				value: value.value,
			},
		);
	// Lights the face as soon as the panel opens, with the starting values. As an effect event it
	// can be called from an effect that runs on mounting, although `shine` is a new function in
	// each render.
	const begin = useEffectEvent(shine);
	useEffect(() => {
		begin();
	}, []);
	const slider = (holder: ValueNotifier<number>) => {
		const set = (to: number) => {
			// The holder has to be set first, because `shine` takes its numbers from the holders
			// and not from an argument.
			holder.value = to;
			shine();
		};
		return { value: holder, onInput: set, onChange: set };
	};
	return (
		<div className={styles.panel}>
			{face && (
				<OnPicture toolbox={session.toolbox}>
					<Lamp place={lamp} onMove={shine} />
				</OnPicture>
			)}
			<SliderRow label={appStrings.light} range={amount} {...slider(value)} />
			<SliderRow label={appStrings.size} range={amount} {...slider(size)} />
		</div>
	);
}

interface LampProps {
	/** In fractions of the picture. */
	place: ValueNotifier<{ x: number; y: number }>;
	onMove: () => void;
}

/** Stands where the finger is. */
function Lamp({ place, onMove }: LampProps) {
	const layer = useRef<HTMLDivElement>(null);
	const bulb = useRef<HTMLDivElement>(null);
	// Writes the place straight into the style of the bulb, once at the start and then on each
	// change. What `listen` returns serves as the cleanup.
	useEffect(() => {
		const show = () => {
			const { x, y } = place.value;
			if (bulb.current) {
				bulb.current.style.left = `${x * 100}%`;
				bulb.current.style.top = `${y * 100}%`;
			}
		};
		show();
		return place.listen(show);
	}, [place]);
	const move = useEffectEvent((x: number, y: number) => {
		// Set before `onMove`, which reads the lamp's place from this same notifier.
		place.value = { x, y };
		onMove();
	});
	useEffect(() => {
		// The finger is followed from mounting on, while `move` still reaches the newest `onMove`.
		if (layer.current) return followFinger(layer.current, { onMove: move });
	}, []);
	return (
		<div ref={layer} className={styles.picture} data-one-finger>
			<div ref={bulb} className={styles.lamp} />
		</div>
	);
}
