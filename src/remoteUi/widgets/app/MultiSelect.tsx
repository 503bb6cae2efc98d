/*
 * Shows a list of tiles that can each be chosen or not, with a button that goes on with the
 * choice. The selection lives in state for drawing and, inside a flow page, also in that page's
 * ref. Each tap updates both and then tells onToggle before onSelection; the continue button hands
 * over the same list of places.
 */
import {
	type CSSProperties,
	use,
	useEffect,
	useEffectEvent,
	useState,
} from "react";
import { appStrings } from "../../../l10n/appStrings.ts";
import { classNames } from "../../../ui/components/classNames.ts";
import { FlowPageScope } from "../../flow/flowPage.ts";
import type { WidgetBuilder } from "../../runtime/RemoteWidget.tsx";
import { colorOf } from "../colorOf.ts";
import { firstColor, gradientOf } from "./gradientOf.ts";
import { Media } from "./Media.tsx";
import styles from "./MultiSelect.module.css";
import { recordsOf, textIn } from "./records.ts";
import { playStyle, useIsMoving, useIsStill } from "./useMotion.ts";

interface MultiSelectProps {
	items: { thumb: string; caption: string; title: string }[];
	initial: number[];
	continueLabel: string;
	/** The button lies over the list's end instead of below it. */
	isPinned: boolean;
	gap: number;
	style: CSSProperties;
	onToggle: (index: number, isSelected: boolean) => void;
	/** Hears what is chosen at first, too. */
	onSelection: (selected: number[]) => void;
	onContinue: (selected: number[]) => void;
}

function MultiSelect({
	items,
	initial,
	continueLabel,
	isPinned,
	gap,
	style,
	onToggle,
	onSelection,
	onContinue,
}: MultiSelectProps) {
	const page = use(FlowPageScope);
	// What the page remembers comes before what the document proposes, and an empty remembered
	// list counts too. Walking through the items instead of the chosen places drops repeats and
	// places that do not exist, and gives ascending order: with four items, [2, 9, -1] becomes
	// [2].
	const [selected, setSelected] = useState(() => {
		const chosen = page?.chosen.current ?? initial;
		return items.flatMap((_, at) => (chosen.includes(at) ? [at] : []));
	});
	const isMoving = useIsMoving();
	const isStill = useIsStill();
	// Tells the first selection after mounting, even an empty one. As an effect event it is no
	// dependency, so new callbacks from later renders do not tell it again.
	const begin = useEffectEvent(() => onSelection(selected));
	useEffect(() => begin(), []);
	const toggle = (index: number) => {
		const isSelected = !selected.includes(index);
		// Worked out here and not in a state updater, because the page and both callbacks need the
		// same list. Adding 1 to [2] gives [1, 2]; without the comparison, sort would go by text
		// and put 10 before 2.
		const next = isSelected
			? [...selected, index].sort((a, b) => a - b)
			: selected.filter((other) => other !== index);
		setSelected(next);
		// Writing to the ref draws nothing by itself; it is read when a list is mounted again with
		// the same page.
		if (page) page.chosen.current = next;
		onToggle(index, isSelected);
		onSelection(next);
	};
	return (
		<div
			className={classNames(
				styles.choices,
				isPinned && styles.pinned,
				isStill && styles.still,
			)}
			style={{ ...style, ...playStyle(isMoving) }}
		>
			<ul className={styles.list} style={{ gap }}>
				{items.map(({ thumb, caption, title }, at) => (
					// biome-ignore lint/suspicious/noArrayIndexKey: each is its place
					<li key={at} style={{ "--at": at } as CSSProperties}>
						<button
							type="button"
							className={styles.tile}
							aria-pressed={selected.includes(at)}
							onClick={() => toggle(at)}
						>
							<span className={styles.thumb}>
								<Media path={thumb} />
								<span className={styles.badge} aria-hidden>
									✓
								</span>
							</span>
							<span className={styles.words}>
								{caption && <span className={styles.caption}>{caption}</span>}
								<span className={styles.title}>{title}</span>
							</span>
						</button>
					</li>
				))}
			</ul>
			{(isPinned || selected.length > 0) && (
				<div className={styles.foot}>
					<button
						type="button"
						className={styles.continue}
						disabled={!selected.length}
						onClick={() => onContinue(selected)}
					>
						{continueLabel}
					</button>
				</div>
			)}
		</div>
	);
}

/** Points where the next page lies. */
const goOnLabel = () =>
	`${appStrings.continueLabel} ${document.documentElement.dir === "rtl" ? "←" : "→"}`;

export const appMultiSelect: WidgetBuilder = (given) => {
	const onToggle = given.handler("onToggle");
	const onSelection = given.handler("onSelection");
	const onContinue = given.handler("onContinue");
	const style = {
		"--accent-color": colorOf(given, "accent") ?? firstColor,
		"--tile": colorOf(given, "tileColor") ?? "#1a1212",
		"--radius": `${given.number("tileRadius") ?? 18}px`,
		"--caption": colorOf(given, "captionColor") ?? "#9b9baa",
		"--border": colorOf(given, "borderColor") ?? "#ffffff0f",
		"--glow": colorOf(given, "glowColor") ?? "#ff6fd840",
		"--gradient": gradientOf(given),
		"--thumb-radius": `${given.number("thumbRadius") ?? 12}px`,
		"--fade": colorOf(given, "ctaFadeColor") ?? "#0a0a0f",
		"--button-shadow": colorOf(given, "ctaShadow"),
	} as CSSProperties;
	// An entry of initialSelected that is no integer becomes -1, which matches no place and so
	// falls away. Events carry 1 or 0 for a toggle, not a boolean.
	return (
		<MultiSelect
			items={recordsOf(given, "items", (at) => ({
				thumb: textIn(given, "items", at, "thumb"),
				caption: textIn(given, "items", at, "caption"),
				title: textIn(given, "items", at, "title"),
			}))}
			initial={recordsOf(
				given,
				"initialSelected",
				(at) => given.integer("initialSelected", at) ?? -1,
			)}
			continueLabel={given.text("continueLabel") ?? goOnLabel()}
			isPinned={given.flag("pinnedCta") ?? false}
			gap={given.number("gap") ?? 10}
			style={style}
			onToggle={(index, isSelected) =>
				onToggle?.({ index, selected: isSelected ? 1 : 0 })
			}
			onSelection={(selected) => onSelection?.({ selected })}
			onContinue={(selected) => onContinue?.({ selected })}
		/>
	);
};
