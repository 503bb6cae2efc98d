/*
 * Maps the names of the core widgets to builders that turn a document's arguments into styled
 * elements. Nested widgets are wrapped in RemoteWidget by childOf and childrenOf, and so the tree
 * goes on downwards. The small readers give undefined for what a document leaves out; React then
 * omits that property and the stylesheet decides. The table is filled while the module loads, so
 * the constants it uses directly, line and align, must stand above it, whereas shadeOf and sizeOf
 * are hoisted.
 */
import type { CSSProperties, ReactNode } from "react";
import type { CoreWidgetName } from "../../../../protocol/remoteUi/widgetNames.ts";
import type { Arguments } from "../../runtime/arguments.ts";
import {
	RemoteWidget,
	type WidgetBuilder,
} from "../../runtime/RemoteWidget.tsx";
import { appIcon } from "../app/icon.tsx";
import { fitOf, Media } from "../app/Media.tsx";
import { colorOf } from "../colorOf.ts";
import styles from "./core.module.css";

/**
 * An empty value is returned as it is and renders nothing, so a SizedBox without a child can serve
 * as a gap.
 */
const childOf = (given: Arguments): ReactNode => {
	const child = given.child("child");
	return child && <RemoteWidget of={child} />;
};

const childrenOf = (given: Arguments): ReactNode =>
	given
		.children("children")
		// They have no other names than their places.
		// biome-ignore lint/suspicious/noArrayIndexKey: see above
		.map((child, at) => <RemoteWidget key={at} of={child} />);

/**
 * Undefined has to pass through, or the style would read "undefinedpx"; a 0 is kept as "0px".
 */
const px = (value: number | undefined) =>
	value === undefined ? undefined : `${value}px`;

/** One number for all sides, or up to four: start, top, end and bottom. */
function edgesOf(given: Arguments, key: "padding" | "margin"): CSSProperties {
	// Without numbers no side is set at all, which differs from setting them to 0.
	if (!given.length(key)) return {};
	const at = (index: number) => given.number(key, index);
	const start = at(0) ?? 0;
	// The end falls back to the start and the bottom to the top: [16, 8] gives 16 at start and
	// end, 8 at top and bottom, and [16] gives 16 everywhere.
	const top = at(1) ?? start;
	return {
		[`${key}InlineStart`]: px(start),
		[`${key}BlockStart`]: px(top),
		[`${key}InlineEnd`]: px(at(2) ?? start),
		[`${key}BlockEnd`]: px(at(3) ?? top),
	};
}

/**
 * CSS values by the names documents use. A name that isn't here gives undefined, which leaves the
 * property out.
 */
const places = new Map([
	...["start", "end", "center", "stretch"].map((name) => [name, name] as const),
	["spaceBetween", "space-between"] as const,
	["spaceAround", "space-around"] as const,
	["spaceEvenly", "space-evenly"] as const,
]);

const placeOf = (given: Arguments, key: string) =>
	places.get(given.text(key) ?? "");

/**
 * Runs once for Column and once for Row; the function it returns is the builder.
 */
const line =
	(flexDirection: "row" | "column"): WidgetBuilder =>
	(given) => (
		<div
			className={styles.line}
			style={{
				flexDirection,
				justifyContent: placeOf(given, "mainAxisAlignment"),
				alignItems: placeOf(given, "crossAxisAlignment"),
				gap: px(given.number("spacing")),
			}}
		>
			{childrenOf(given)}
		</div>
	);

/** From -1 (start, top) to 1 (end, bottom), as the share of the free space before it. */
const shareOf = (place: number | undefined) =>
	Math.min(Math.max((place ?? 0) + 1, 0), 2) / 2;

/**
 * Also serves as Center: without an alignment both shares are 0.5, which puts the child in the
 * middle.
 */
const align: WidgetBuilder = (given) => {
	// Places outside -1 to 1 are clamped, since a negative fr would make the whole template
	// invalid.
	const [x, y] = ["x", "y"].map((key) =>
		shareOf(given.number("alignment", key)),
	) as [number, number];
	// The child sits in the auto track between two that split the free space. An x of 0.5 gives
	// the share (0.5 + 1) / 2 = 0.75, hence "0.75fr auto 0.25fr".
	const tracks = (share: number) => `${share}fr auto ${1 - share}fr`;
	return (
		<div
			className={styles.align}
			style={{ gridTemplate: `${tracks(y)} / ${tracks(x)}` }}
		>
			{childOf(given)}
		</div>
	);
};

export const coreWidgets: Record<CoreWidgetName, WidgetBuilder> = {
	Column: line("column"),
	Row: line("row"),
	Align: align,
	Center: align,
	Stack: (given) => <div className={styles.stack}>{childrenOf(given)}</div>,
	// The sides are logical ones, so start is on the right where text runs from right to left.
	Positioned: (given) => (
		<div
			className={styles.positioned}
			style={{
				insetInlineStart: px(given.number("start")),
				insetInlineEnd: px(given.number("end")),
				insetBlockStart: px(given.number("top")),
				insetBlockEnd: px(given.number("bottom")),
				inlineSize: px(given.number("width")),
				blockSize: px(given.number("height")),
			}}
		>
			{childOf(given)}
		</div>
	),
	Padding: (given) => (
		<div className={styles.box} style={edgesOf(given, "padding")}>
			{childOf(given)}
		</div>
	),
	SizedBox: (given) => (
		<div className={styles.box} style={sizeOf(given)}>
			{childOf(given)}
		</div>
	),
	// A plain colour wins over a gradient. Padding and margin write different keys, so neither
	// spread overwrites the other.
	Container: (given) => (
		<div
			className={styles.box}
			style={{
				...sizeOf(given),
				...edgesOf(given, "padding"),
				...edgesOf(given, "margin"),
				background: colorOf(given, "color") ?? shadeOf(given),
				borderRadius: px(given.number("radius")),
			}}
		>
			{childOf(given)}
		</div>
	),
	ClipRRect: (given) => (
		<div
			className={styles.clip}
			style={{ borderRadius: px(given.number("borderRadius")) }}
		>
			{childOf(given)}
		</div>
	),
	// CSS rejects a negative flex-grow, so the least is 0; without a number it is 1.
	Expanded: (given) => (
		<div
			className={styles.expanded}
			style={{ flexGrow: Math.max(given.integer("flex") ?? 1, 0) }}
		>
			{childOf(given)}
		</div>
	),
	Spacer: (given) => (
		<span
			className={styles.expanded}
			style={{ flexGrow: Math.max(given.integer("flex") ?? 1, 0) }}
		/>
	),
	// "spacing" lies between neighbours in a line, "runSpacing" between the lines.
	Wrap: (given) => (
		<div
			className={styles.wrap}
			style={{
				justifyContent: placeOf(given, "alignment"),
				columnGap: px(given.number("spacing")),
				rowGap: px(given.number("runSpacing")),
			}}
		>
			{childrenOf(given)}
		</div>
	),
	// The ratio is width by height: 1.5 makes a box 150 wide 100 high.
	AspectRatio: (given) => (
		<div
			className={styles.box}
			style={{ aspectRatio: given.number("aspectRatio") }}
		>
			{childOf(given)}
		</div>
	),
	Opacity: (given) => (
		<div className={styles.box} style={{ opacity: given.number("opacity") }}>
			{childOf(given)}
		</div>
	),
	ListView: (given) => {
		// Just this exact word gives a row; anything else, a missing value included, gets the
		// other class.
		const isRow = given.text("scrollDirection") === "horizontal";
		return (
			<div
				className={isRow ? styles.row : styles.scroll}
				style={edgesOf(given, "padding")}
			>
				{childrenOf(given)}
			</div>
		);
	},
	Image: (given) => (
		<div className={styles.picture} style={sizeOf(given)}>
			<Media
				path={given.text("source") ?? given.text("src")}
				fit={fitOf(given)}
			/>
		</div>
	),
	Icon: appIcon,
	SafeArea: (given) => <div className={styles.safe}>{childOf(given)}</div>,
	SingleChildScrollView: (given) => (
		<div className={styles.scroll}>{childOf(given)}</div>
	),
	// Sizes are in px here, so they don't follow the root font size as the rem sizes of
	// textStyleOf do.
	Text: (given) => (
		<span
			className={styles.text}
			style={{
				color: colorOf(given, "style", "color"),
				fontSize: px(given.number("style", "fontSize")),
				fontWeight: given.integer("style", "fontWeight"),
				lineHeight: given.number("style", "height"),
				textAlign: placeOf(given, "textAlign") as "start" | "end" | "center",
			}}
		>
			{given.words("text")}
		</span>
	),
	// The arrow function keeps the click event from the handler, and a tap without a handler does
	// nothing. A label replaces what the child's content would be announced as.
	GestureDetector: (given) => {
		const onTap = given.handler("onTap");
		return (
			<button
				type="button"
				className={styles.button}
				aria-label={given.text("label")}
				onClick={() => onTap?.()}
			>
				{childOf(given)}
			</button>
		);
	},
};

/** Colours that pass into each other, the first one above. */
function shadeOf(given: Arguments): string | undefined {
	const colors = Array.from({ length: given.length("gradient") }, (_, at) =>
		colorOf(given, "gradient", at),
	);
	// A single colour makes no gradient, so it gives no background. Commas can join the colours
	// because colorOf writes its rgb() with spaces.
	return colors.length > 1 ? `linear-gradient(${colors.join()})` : undefined;
}

function sizeOf(given: Arguments): CSSProperties {
	return {
		inlineSize: px(given.number("width")),
		blockSize: px(given.number("height")),
	};
}
