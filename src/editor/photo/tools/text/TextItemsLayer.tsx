import { type CSSProperties, type PointerEvent, useRef, useState } from "react";
import { appStrings } from "../../../../l10n/appStrings.ts";
import type { ValueNotifier } from "../../../../platform/notifier.ts";
import { classNames } from "../../../../ui/components/classNames.ts";
import { dragWith } from "../../../../ui/dragWith.ts";
import type { IconName } from "../../../../ui/icons/drawings.ts";
import { Icon } from "../../../../ui/icons/Icon.tsx";
import { useValue } from "../../../../ui/useNotifier.ts";
import type { PlaceOnPhoto } from "../../session/placesOnPhoto.ts";
import { BoxWords } from "./BoxWords.tsx";
import styles from "./TextItemsLayer.module.css";
import {
	addTextItemAfterSelected,
	changeTextItem,
	finishSelectedTextItem,
	keepInside,
	removeTextItemAt,
	selectTextItem,
	snapTextRotation,
	type TextItem,
	type TextItems,
} from "./textItems.ts";
import type { TextLooks } from "./textLooks.ts";

const smallest = { width: 40, height: 30 };

interface TextItemsLayerProps {
	state: ValueNotifier<TextItems>;
	looks: TextLooks;
	/** Where words lie that the photo has got before. */
	painted: readonly PlaceOnPhoto[];
}

/**
 * The boxes with words over the photo. A tap selects one and a second tap types into it;
 * fingers move, size and turn it. The first one waits for words at once.
 */
export function TextItemsLayer({ state, looks, painted }: TextItemsLayerProps) {
	const { items, selected } = useValue(state);
	const [editedId, setEditedId] = useState(items[selected]?.id);
	const layer = useRef<HTMLDivElement>(null);
	const sizeOf = () => {
		const { clientWidth = 1, clientHeight = 1 } = layer.current ?? {};
		return { width: clientWidth, height: clientHeight };
	};
	const change = (index: number, values: Partial<TextItem>) => {
		state.value = changeTextItem(state.value, index, values);
	};

	const finish = () => {
		setEditedId(undefined);
		if (state.value.items[state.value.selected]?.text.trim())
			state.value = finishSelectedTextItem(state.value);
	};
	const tap = (index: number) => {
		const item = state.value.items[index];
		if (index === state.value.selected && item && !item.isFinished)
			setEditedId(item.id);
		else {
			setEditedId(undefined);
			state.value = selectTextItem(state.value, index);
		}
	};
	const move = (index: number, item: TextItem) => (down: PointerEvent) => {
		const isEdited = item.id === editedId;
		// A mouse selects the words that are being typed; a finger still moves them.
		if (isEdited && down.pointerType === "mouse") return down.stopPropagation();
		dragWith(down, layer.current, {
			onMove: (x, y) => {
				state.value = selectTextItem(state.value, index);
				const { left, top, right, bottom } = item;
				change(
					index,
					keepInside({
						left: left + x,
						right: right + x,
						top: top + y,
						bottom: bottom + y,
					}),
				);
			},
			onTap: isEdited ? undefined : () => tap(index),
		});
	};
	const resize = (index: number, item: TextItem) => (down: PointerEvent) =>
		dragWith(down, layer.current, {
			onMove: (x, y) => {
				const { width, height } = sizeOf();
				const least = item.left + smallest.width / width;
				const lowest = item.bottom - smallest.height / height;
				change(index, {
					right: Math.min(Math.max(item.right + x, least), 1),
					top: Math.max(Math.min(item.top + y, lowest), 0),
				});
			},
		});
	const turn = (index: number, item: TextItem) => (down: PointerEvent) => {
		const frame = layer.current?.getBoundingClientRect();
		if (!frame) return;
		const x = frame.left + ((item.left + item.right) / 2) * frame.width;
		const y = frame.top + ((item.top + item.bottom) / 2) * frame.height;
		const angleAt = (clientX: number, clientY: number) =>
			Math.atan2(clientY - y, clientX - x);
		const start = angleAt(down.clientX, down.clientY);
		dragWith(down, layer.current, {
			onMove: (_x, _y, { clientX, clientY }) => {
				const turned = angleAt(clientX, clientY) - start;
				change(index, { rotation: snapTextRotation(item.rotation + turned) });
			},
		});
	};

	const active = items[selected];
	return (
		<div ref={layer} className={styles.layer}>
			<div className={styles.ground} onPointerDown={finish} />
			{items.map((item, index) => (
				<div
					key={item.id}
					className={classNames(
						styles.box,
						index === selected && !item.isFinished && styles.selected,
					)}
					style={placeOf(item)}
					onPointerDown={move(index, item)}
				>
					<BoxWords
						item={item}
						looks={looks}
						isEdited={item.id === editedId}
						onChange={(text) => change(index, { text })}
						onEnd={() => setEditedId(undefined)}
					/>
				</div>
			))}
			{active && !active.isFinished && (
				<div className={styles.handles} style={placeOf(active)}>
					<Handle
						place="topLeft"
						icon="cancel"
						label={appStrings.deleteLabel}
						disabled={items.length < 2}
						onTap={() => {
							state.value = removeTextItemAt(state.value, selected);
						}}
					/>
					<Handle
						place="topRight"
						icon="sizeScaller"
						onPointerDown={resize(selected, active)}
					/>
					<Handle
						place="bottomRight"
						icon="rotate"
						onPointerDown={turn(selected, active)}
					/>
					<div className={styles.bar} data-above={active.bottom > 0.86}>
						<BarButton
							icon="plusIcon"
							label={appStrings.add}
							disabled={!active.text}
							onTap={() => {
								state.value = addTextItemAfterSelected(state.value, painted);
								setEditedId(state.value.items.at(-1)?.id);
							}}
						/>
						<BarButton
							icon="done"
							label={appStrings.done}
							disabled={!active.text}
							onTap={() => {
								setEditedId(undefined);
								state.value = finishSelectedTextItem(state.value);
							}}
						/>
					</div>
				</div>
			)}
		</div>
	);
}

function placeOf(item: TextItem): CSSProperties {
	return {
		left: `${item.left * 100}%`,
		top: `${item.top * 100}%`,
		width: `${(item.right - item.left) * 100}%`,
		height: `${(item.bottom - item.top) * 100}%`,
		rotate: `${item.rotation}rad`,
	};
}

interface HandleProps {
	place: "topLeft" | "topRight" | "bottomRight";
	icon: IconName;
	label?: string;
	disabled?: boolean;
	onTap?: () => void;
	onPointerDown?: (down: PointerEvent) => void;
}

function Handle({
	place,
	icon,
	label,
	disabled,
	onTap,
	onPointerDown,
}: HandleProps) {
	return (
		<button
			type="button"
			className={styles.handle}
			data-place={place}
			aria-label={label}
			aria-hidden={!label}
			tabIndex={label ? undefined : -1}
			disabled={disabled}
			onClick={onTap}
			onPointerDown={onPointerDown ?? ((event) => event.stopPropagation())}
		>
			<Icon name={icon} size={16} />
		</button>
	);
}

function BarButton({
	icon,
	label,
	disabled,
	onTap,
}: Required<Pick<HandleProps, "icon" | "onTap">> & {
	label: string;
	disabled: boolean;
}) {
	return (
		<button
			type="button"
			className={styles.barButton}
			disabled={disabled}
			onPointerDown={(event) => event.stopPropagation()}
			onClick={onTap}
		>
			<Icon name={icon} size={16} />
			{label}
		</button>
	);
}
