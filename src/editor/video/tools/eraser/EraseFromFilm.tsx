import { useEffect, useMemo, useRef, useState } from "react";
import type { OnLoading } from "../../../../../engine/models/models.ts";
import { appStrings } from "../../../../l10n/appStrings.ts";
import { ValueNotifier } from "../../../../platform/notifier.ts";
import { useValue } from "../../../../ui/useNotifier.ts";
import { EraseButton } from "../../../mask/EraseButton.tsx";
import { lookInto } from "../../../mask/lookInto.ts";
import { MaskTools, type Taps } from "../../../mask/MaskTools.tsx";
import { Mask, type Place } from "../../../mask/mask.ts";
import { TextsOnPicture } from "../../../mask/TextsOnPicture.tsx";
import { TappedTexts } from "../../../mask/tappedTexts.ts";
import { useTexts } from "../../../mask/useTexts.ts";
import { useHint } from "../../../tools/ToolWords.tsx";
import { useWhenKept } from "../../../tools/useWhenKept.ts";
import { useEditorSession } from "../../useEditorSession.ts";
import { useClipRange } from "../controls/useClipRange.tsx";
import { ClipInSight } from "./ClipInSight.tsx";
import styles from "./EraseFromFilm.module.css";
import { eraseFromClip } from "./eraseFromClip.ts";
import { textsInFilm } from "./textsInFilm.ts";
import { thingsAsShown } from "./thingsAsShown.ts";
import { withAllTexts } from "./withAllTexts.ts";

interface EraseFromFilmProps {
	tool: "eraser" | "textEraser";
	title: string;
}

/** Selects something in a clip's picture, and takes it away from a part of the clip. */
export function EraseFromFilm({ tool, title }: EraseFromFilmProps) {
	const session = useEditorSession();
	const { clip, range, slider } = useClipRange();
	const [place] = useState(() => new ValueNotifier<HTMLElement | null>(null));
	const [toolbox] = useState({
		picture: place,
		steps: session.toolbox.steps,
		hint: session.toolbox.hint,
		refusal: session.toolbox.refusal,
		refuse: (reason: string) => session.toolbox.refuse(reason),
	});
	const [seen, setSeen] = useState<HTMLCanvasElement>();
	const [moment, setMoment] = useState(0);
	const picture = useMemo(
		() => seen && (() => createImageBitmap(seen)),
		[seen],
	);
	const mask = useMemo(
		() => seen && new Mask(seen, picture && lookInto(picture)),
		[seen, picture],
	);
	const latestClip = useRef(clip);
	latestClip.current = clip;
	const find = useMemo(() => {
		if (!seen || tool !== "textEraser") return undefined;
		return async (onProgress: OnLoading) =>
			latestClip.current
				? textsInFilm(session, latestClip.current, seen, moment, onProgress)
				: [];
	}, [session, seen, tool, moment]);
	const { texts: found, retry } = useTexts(session, find);
	// What has no clear letters mostly is no text.
	const clear = useMemo(() => found?.filter(({ letters }) => letters), [found]);
	const texts = clear?.length ? clear : undefined;
	useHint(
		session.toolbox,
		found?.length && !texts
			? appStrings.unclearLetters
			: texts && texts.length > 1
				? appStrings.tapText
				: undefined,
	);
	const isLooking = tool === "textEraser" && !found && !retry;
	const areTexts = isLooking || texts !== undefined;
	/** What was asked for before they were found: it is meant all the same. */
	const early = useRef<Place | "all">(undefined);
	const taps = useMemo(() => {
		if (!mask) return undefined;
		if (texts) return new TappedTexts(mask, texts);
		if (isLooking) return noteIn(early);
		const { current: clip } = latestClip;
		return clip && picture && thingsAsShown(clip, mask, picture);
	}, [mask, texts, isLooking, picture]);
	const [tapped, setTapped] = useState(0);
	const countedTaps = useMemo(() => taps && counted(taps, setTapped), [taps]);
	const isSelecting = !seen || isLooking || tapped > 0;
	// ✓ does what is seen: it waits for that.
	useEffect(() => {
		const { isWorking } = session.toolbox;
		isWorking.value = isSelecting;
		return () => {
			isWorking.value = false;
		};
	}, [session, isSelecting]);
	const isTouched = useRef(false);
	useEffect(
		() =>
			mask?.finished.listen(() => {
				isTouched.current = true;
			}),
		[mask],
	);
	useEffect(() => {
		// What the user has selected stays, also when another picture is in sight.
		if (isTouched.current) return;
		mask?.forget();
		const isOnlyOne = texts?.length === 1;
		const lines = taps instanceof TappedTexts ? taps : undefined;
		const meant = early.current;
		if (isOnlyOne || meant === "all") lines?.selectAll();
		isTouched.current = false;
		if (meant && meant !== "all" && !isOnlyOne)
			void lines?.tap(meant).catch(() => {});
		if (lines) early.current = undefined;
	}, [mask, taps, texts]);
	const selectTexts = () => {
		if (isLooking) early.current = "all";
		else if (mask) new TappedTexts(mask, texts ?? found ?? []).addAll();
	};
	const [nothing] = useState(() => new ValueNotifier(true));
	const isWanted = !useValue(mask?.isEmpty ?? nothing);
	const erase = async () => {
		if (!clip || !seen || !mask || mask.isEmpty.value) return false;
		const job = { clipId: clip.clipId, range, tool, title };
		const picture = await withAllTexts(session, clip, seen, texts ?? []);
		return eraseFromClip(session, { ...job, mask: mask.canvas, picture });
	};
	useWhenKept(session.toolbox, erase, isWanted);
	if (!clip) return null;

	return (
		<div className={styles.panel}>
			<ClipInSight
				clip={clip}
				place={place}
				onShown={(canvas) => {
					setSeen(canvas);
					setMoment(session.playback.playhead.value);
				}}
			/>
			{texts && <TextsOnPicture toolbox={toolbox} texts={texts} />}
			{slider}
			{mask && (
				<MaskTools
					key={areTexts ? "texts" : "things"}
					mask={mask}
					toolbox={toolbox}
					first={areTexts ? "touch" : "brush"}
					taps={countedTaps}
					selectAll={tool === "textEraser" ? selectTexts : undefined}
					hints={
						areTexts
							? { touch: appStrings.tapText }
							: { brush: appStrings.bestOnCalmBackground }
					}
				>
					<EraseButton
						mask={mask}
						isSelecting={isSelecting}
						retry={retry}
						onErase={() => session.toolbox.finish()}
					/>
				</MaskTools>
			)}
		</div>
	);
}

/** Tells how many taps still look for what they have hit. */
const counted = (
	taps: Taps,
	setCount: (change: (count: number) => number) => void,
): Taps => ({
	tap: async (...tap) => {
		setCount((count) => count + 1);
		return taps.tap(...tap).finally(() => setCount((count) => count - 1));
	},
});

const noteIn = (place: { current: Place | "all" | undefined }): Taps => ({
	tap: async (tapped) => {
		place.current = tapped;
		return undefined;
	},
});
