import { type ReactNode, useEffect, useMemo, useState } from "react";
import { processUi } from "../../app/processUi.ts";
import { appStrings } from "../../l10n/appStrings.ts";
import { logAnalyticsEvent } from "../../platform/analytics/logAnalyticsEvent.ts";
import { ValueNotifier } from "../../platform/notifier.ts";
import { Strip } from "../../ui/components/Strip.tsx";
import { ToolIconButton } from "../../ui/components/ToolIconButton.tsx";
import type { IconName } from "../../ui/icons/drawings.ts";
import { useValue } from "../../ui/useNotifier.ts";
import { OnPicture } from "../tools/OnPicture.tsx";
import { SliderRow } from "../tools/SliderRow.tsx";
import type { Toolbox } from "../tools/toolbox.ts";
import type { ValueRange } from "../valueRange.ts";
import { BrushPreview } from "./BrushPreview.tsx";
import { MaskLayer, type MaskMode } from "./MaskLayer.tsx";
import styles from "./MaskTools.module.css";
import type { Mask, Place } from "./mask.ts";
import { TappedThings } from "./tappedThings.ts";

export interface Taps {
	/** Gets ready ahead of the first tap. */
	prepare?(): Promise<unknown>;
	/** `report` hears how much of what it needs is here. */
	tap(place: Place, report: (loaded: number) => void): Promise<void>;
}

interface MaskToolsProps<E> {
	mask: Mask;
	toolbox: Pick<Toolbox<E>, "picture" | "steps">;
	/** What a finger may do, in the order of the buttons. */
	modes?: readonly MaskMode[];
	first?: MaskMode;
	/** A tap has selected something. */
	onThing?: () => void;
	/** What taps select, when it is not any thing of the picture. */
	taps?: Taps;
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

/** So long the tapped place alone shows that its thing is looked for. */
const patienceMs = 2500;

/** Lets the user paint, circle and tap a mask on the picture, with the buttons for it. */
export function MaskTools<E>({
	mask,
	toolbox,
	modes = mask.source
		? ["touch", "brush", "unbrush", "lasso"]
		: ["brush", "unbrush", "lasso"],
	first = "brush",
	onThing,
	taps,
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
	const [tapped, setTapped] = useState<Place>();
	const hasTaps = modes.includes("touch");
	const things: Taps | undefined = useMemo(
		() => taps ?? (mask.source && new TappedThings(mask, mask.source)),
		[mask, taps],
	);
	useEffect(() => {
		// Whoever taps later hears of a failure then.
		if (hasTaps) things?.prepare?.().catch(() => {});
	}, [hasTaps, things]);
	const hasSize = mode === "brush" || mode === "unbrush";
	return (
		<div className={styles.tools}>
			<OnPicture toolbox={toolbox}>
				{tapped && (
					<span
						className={styles.tapped}
						style={{ left: `${tapped.x * 100}%`, top: `${tapped.y * 100}%` }}
					/>
				)}
				<MaskLayer
					mask={mask}
					mode={mode}
					brushWidth={() => widthAt(size.value)}
					onTap={async (place) => {
						if (!things) return;
						setTapped(place);
						await processUi((report) => things.tap(place, report), {
							delay: patienceMs,
						});
						setTapped(undefined);
						const isStillOpen = mask.canvas.isConnected;
						if (isStillOpen && mask.covers(place)) onThing?.();
					}}
				/>
			</OnPicture>
			{isSizing && <BrushPreview size={size} widthAt={widthAt} />}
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
			{children}
			<Strip label={appStrings.selectArea} selected={mode}>
				{modes.map((name) => (
					<ToolIconButton
						key={name}
						icon={icons[name]}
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
					onClick={() => mask.addAll()}
				/>
				<ToolIconButton
					icon="reset"
					disabled={isEmpty}
					onClick={() => mask.reset()}
				/>
			</Strip>
		</div>
	);
}
