import { type ReactNode, useEffect, useState } from "react";
import { appStrings } from "../../../l10n/appStrings.ts";
import { ValueNotifier } from "../../../platform/notifier.ts";
import { Strip } from "../../../ui/components/Strip.tsx";
import { ToolIconButton } from "../../../ui/components/ToolIconButton.tsx";
import type { IconName } from "../../../ui/icons/drawings.ts";
import { useValue } from "../../../ui/useNotifier.ts";
import { OnPicture } from "../../tools/OnPicture.tsx";
import { SliderRow } from "../../tools/SliderRow.tsx";
import type { Toolbox } from "../../tools/toolbox.ts";
import type { ValueRange } from "../../valueRange.ts";
import { BrushPreview } from "./BrushPreview.tsx";
import { MaskLayer, type MaskMode } from "./MaskLayer.tsx";
import styles from "./MaskTools.module.css";
import type { Mask } from "./mask.ts";

interface MaskToolsProps<E> {
	mask: Mask;
	toolbox: Toolbox<E>;
	/** What a finger may do, in the order of the buttons. */
	modes?: readonly MaskMode[];
	first?: MaskMode;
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
	modes = ["brush", "unbrush", "lasso"],
	first = "brush",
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
	const hasSize = mode === "brush" || mode === "unbrush";
	return (
		<div className={styles.tools}>
			<OnPicture toolbox={toolbox}>
				<MaskLayer
					mask={mask}
					mode={mode}
					brushWidth={() => widthAt(size.value)}
					onTap={() => {}}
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
						onClick={() => setMode(name)}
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
