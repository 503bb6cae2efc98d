import { type ReactNode, useEffect, useMemo, useState } from "react";
import { appStrings } from "../../l10n/appStrings.ts";
import { logAnalyticsEvent } from "../../platform/analytics/logAnalyticsEvent.ts";
import { ValueNotifier } from "../../platform/notifier.ts";
import { ProgressRing } from "../../ui/components/ProgressRing.tsx";
import { SliderRow } from "../../ui/components/SliderRow.tsx";
import { Spinner } from "../../ui/components/Spinner.tsx";
import { Strip } from "../../ui/components/Strip.tsx";
import { ToolIconButton } from "../../ui/components/ToolIconButton.tsx";
import type { IconName } from "../../ui/icons/drawings.ts";
import { handleProcessUiError } from "../../ui/process/processUi.ts";
import { useValue } from "../../ui/useNotifier.ts";
import type { ValueRange } from "../../ui/valueRange.ts";
import { OnPicture } from "../tools/OnPicture.tsx";
import { WordsRow } from "../tools/ToolWords.tsx";
import type { Toolbox } from "../tools/toolbox.ts";
import { BrushPreview } from "./BrushPreview.tsx";
import { MaskLayer, type MaskMode } from "./MaskLayer.tsx";
import styles from "./MaskTools.module.css";
import type { Mask, Place } from "./mask.ts";
import { TappedThings } from "./tappedThings.ts";

export interface Taps {
	/** Gets ready ahead of the first tap. */
	prepare?(): Promise<unknown>;
	/**
	 * `report` hears how much of what it needs is here. Once `signal` is aborted, the mask stays
	 * as it is. May give the place of what was meant, where the finger has missed it.
	 */
	tap(
		place: Place,
		report: (loaded: number) => void,
		signal: AbortSignal,
	): Promise<Place | undefined>;
}

interface MaskToolsProps<E> {
	mask: Mask;
	toolbox: Pick<
		Toolbox<E>,
		"picture" | "steps" | "hint" | "refusal" | "refuse"
	>;
	/** What a finger may do, in the order of the buttons. */
	modes?: readonly MaskMode[];
	first?: MaskMode;
	/** A tap has selected something. */
	onThing?: () => void;
	/** What taps select, when it is not any thing of the picture. */
	taps?: Taps;
	/** What "All" selects, when it is not the whole picture. */
	selectAll?: () => void;
	/** What a finger may do in a mode, where that isn't plain. */
	hints?: Partial<Record<MaskMode, string>>;
	/** Choices of the tool itself, between the brush's size and the buttons. */
	children?: ReactNode;
}

const icons: Record<MaskMode, IconName> = {
	touch: "touch",
	brush: "add",
	unbrush: "subtract",
	lasso: "lasso",
};

const sizes: ValueRange = { min: 0, max: 100, neutral: 50 };
/** A position of the slider by the width of the brush on the screen, which has a least. */
const widthAt = (size: number) => Math.max(10, size / 2);

/** Lets the user paint, circle and tap a mask on the picture, with the buttons for it. */
export function MaskTools<E>({
	mask,
	toolbox,
	modes = mask.look
		? ["touch", "brush", "unbrush", "lasso"]
		: ["brush", "unbrush", "lasso"],
	first = "brush",
	onThing,
	taps,
	selectAll = () => mask.addAll(),
	hints: ownHints,
	children,
}: MaskToolsProps<E>) {
	const [mode, setMode] = useState(first);
	const [size] = useState(() => new ValueNotifier(sizes.neutral));
	const [isSizing, setSizing] = useState(false);
	const isEmpty = useValue(mask.isEmpty);
	useEffect(() => {
		toolbox.steps.value = mask;
		return () => {
			toolbox.steps.value = undefined;
		};
	}, [toolbox, mask]);
	useEffect(
		() =>
			mask.finished.listen(() => {
				toolbox.refusal.value = undefined;
				// There is nothing left to take away from.
				if (mask.isEmpty.value)
					setMode((mode) => (mode === "unbrush" ? "brush" : mode));
			}),
		[toolbox, mask],
	);
	const [tapped, setTapped] = useState<Tapped>();
	const [closing] = useState(() => new AbortController());
	useEffect(() => () => closing.abort(), [closing]);
	const hasTaps = modes.includes("touch");
	const things: Taps | undefined = useMemo(
		() => taps ?? (mask.look && new TappedThings(mask, mask.look)),
		[mask, taps],
	);
	useEffect(() => {
		// Whoever taps later hears of a failure then.
		if (hasTaps) things?.prepare?.().catch(() => {});
	}, [hasTaps, things]);
	const select = async (place: Place) => {
		const { signal } = closing;
		// A later tap shows itself in its place.
		const show = (next?: Tapped) =>
			setTapped((now) => (now?.place === place ? next : now));
		setTapped({ place });
		try {
			const report = (loaded: number) => show({ place, loaded });
			const meant = (await things?.tap(place, report, signal)) ?? place;
			if (!signal.aborted && mask.covers(meant)) onThing?.();
		} catch (error) {
			if (!signal.aborted)
				await handleProcessUiError(error, (reason) => toolbox.refuse(reason));
		} finally {
			show();
		}
	};
	const selectWhole = async () => {
		try {
			selectAll();
		} catch (error) {
			await handleProcessUiError(error, (reason) => toolbox.refuse(reason));
		}
	};
	const hints: typeof ownHints = {
		touch: appStrings.tapThing,
		lasso: appStrings.drawAround,
		...ownHints,
	};
	const hasSize = mode === "brush" || mode === "unbrush";
	return (
		<div className={styles.tools}>
			<OnPicture toolbox={toolbox}>
				{tapped && <TappedPlace {...tapped} />}
				<MaskLayer
					mask={mask}
					mode={mode}
					brushWidth={() => widthAt(size.value)}
					onTap={(place) => void select(place)}
				/>
			</OnPicture>
			{isSizing && <BrushPreview size={size} widthAt={widthAt} />}
			<WordsRow toolbox={toolbox} hint={hints[mode]}>
				{hasSize && (
					<SliderRow
						label={appStrings.brushSize}
						range={sizes}
						value={size}
						onInput={() => setSizing(true)}
						onChange={(to) => {
							size.value = to;
							setSizing(false);
						}}
					/>
				)}
			</WordsRow>
			{children}
			<Strip label={appStrings.selectArea} selected={mode}>
				{modes.map((name) => (
					<ToolIconButton
						key={name}
						icon={icons[name]}
						label={name === "brush" ? appStrings.brush : undefined}
						selected={name === mode}
						disabled={name === "unbrush" && isEmpty}
						onClick={() => {
							logAnalyticsEvent("sm_markup_tap", { operation: name });
							setMode(name);
						}}
					/>
				))}
				<ToolIconButton
					icon="imageIcon"
					label={appStrings.all}
					onClick={() => void selectWhole()}
				/>
				<ToolIconButton
					icon="reset"
					disabled={isEmpty}
					onClick={() => {
						logAnalyticsEvent("sm_markup_tap", { operation: "reset" });
						mask.reset();
					}}
				/>
			</Strip>
		</div>
	);
}

interface Tapped {
	place: Place;
	/** How much of what finds its thing is here. */
	loaded?: number;
}

/** Shows that the thing at a place is being looked for. */
function TappedPlace({ place: { x, y }, loaded }: Tapped) {
	const isLoading = loaded !== undefined && loaded < 1;
	return (
		<span
			className={styles.tapped}
			style={{ left: `${x * 100}%`, top: `${y * 100}%` }}
		>
			<span className={styles.waiting}>
				{isLoading ? (
					<ProgressRing
						value={loaded}
						size={32}
						label={appStrings.downloading}
					/>
				) : (
					<Spinner size={32} />
				)}
			</span>
		</span>
	);
}
