/*
 * Turns a document's arguments into an endless row of cards. The builder appCoverflow reads the
 * arguments, fills in defaults and hands plain values to Coverflow, which keeps one number,
 * position, that may lie between two cards. The timer, a swipe, a tap on a card and the range
 * input change that number; offset, scale, opacity, stacking order and active dot are worked out
 * from it on each render. While a swipe holds the row, the timer rests.
 */
import { type CSSProperties, useEffect, useRef, useState } from "react";
import { appStrings } from "../../../l10n/appStrings.ts";
import { classNames } from "../../../ui/components/classNames.ts";
import type { WidgetBuilder } from "../../runtime/RemoteWidget.tsx";
import { colorOf } from "../colorOf.ts";
import styles from "./Coverflow.module.css";
import { CardFace, type CardItem } from "./CoverflowCard.tsx";
import { type CardRow, cardLook, placeOf, restOf } from "./cardLook.ts";
import { Dots } from "./Dots.tsx";
import { gradientOf } from "./gradientOf.ts";
import { durationOf, recordsOf, textIn } from "./records.ts";
import { rem } from "./textStyle.ts";
import { useIsMoving, useIsStill } from "./useMotion.ts";
import { useSwipe } from "./useSwipe.ts";

/** Cards that are further away lie beyond the screen. */
const farthestCard = 4;

interface CoverflowProps {
	items: CardItem[];
	/**
	 * Counts only when the row is first mounted, and is clamped to the cards there are: 9 among
	 * five cards becomes 4.
	 */
	initialIndex: number;
	row: CardRow;
	/** Cards turn like doors instead of leaning. */
	turnsInDepth: boolean;
	blur: number;
	height: number;
	card: { width: number; height: number; radius: number };
	intervalMs: number;
	transitionMs: number;
	labels: { beforeLabel: string; afterLabel: string; sweepMs: number };
	/**
	 * Without it the range input is missing too, not just the dots.
	 */
	dots?: { color: string; gradient: string };
	style: CSSProperties;
}

/** Cards in a row without end, the middle one in front; they go on by themselves. */
function Coverflow({
	items,
	initialIndex,
	row,
	turnsInDepth,
	blur,
	height,
	card,
	intervalMs,
	transitionMs,
	labels,
	dots,
	style,
}: CoverflowProps) {
	const count = items.length;
	// Whole when a card is in the middle; it goes on counting from round to round.
	const [position, setPosition] = useState(() =>
		Math.min(Math.max(initialIndex, 0), Math.max(count - 1, 0)),
	);
	const [isHeld, setHeld] = useState(false);
	const view = useRef<HTMLDivElement>(null);
	// What the swipe started from. It is a ref because the moves need the old position after the
	// state has gone on, and changing it need not draw anything.
	const begin = useRef({ position, side: 1 });
	const isMoving = useIsMoving();
	const isStill = useIsStill();
	const goesOn = isMoving && !isHeld && count > 1;
	// Each change of position clears the timeout and starts a full interval again, so a card
	// chosen by hand gets its whole time. setTimeout passes its third argument to setPosition;
	// with five cards, 4 is followed by 5, not by 0.
	useEffect(() => {
		if (!goesOn) return;
		const timer = setTimeout(setPosition, intervalMs, position + 1);
		return () => clearTimeout(timer);
	}, [goesOn, intervalMs, position]);

	const swipe = useSwipe({
		onBegin() {
			const isMirrored =
				view.current && getComputedStyle(view.current).direction === "rtl";
			begin.current = { position, side: isMirrored ? -1 : 1 };
			setHeld(true);
		},
		onMove(x) {
			// Reckons from the start of the swipe, so x must be the whole way since then. From
			// position 2, with cards 200 pixels wide, an x of 100 leads to 1.5, or to 2.5 where
			// side is -1.
			const { position, side } = begin.current;
			setPosition(position - (side * x) / card.width);
		},
		onEnd(pixelsPerSecond) {
			setHeld(false);
			// The updater form takes the position that the last move has set, which this render
			// may not know yet. The speed needs the same side as the moves, or a mirrored row
			// would swing back.
			setPosition((position) =>
				restOf(position, pixelsPerSecond * begin.current.side),
			);
		},
	});
	/** The shortest way round. */
	const showCard = (at: number) => {
		// Rounding first gives a whole target even between two cards. The place is added to the
		// running count because setting the bare index would send a row at position 11 back
		// through all its rounds.
		const nearest = Math.round(position);
		setPosition(nearest + placeOf(at, nearest, count));
	};
	// The remainder keeps the sign of position, hence the added count: among five cards, -1
	// becomes 4 and 7 becomes 2. With no cards it would be NaN.
	const middle = count ? ((Math.round(position) % count) + count) % count : 0;

	return (
		<div
			ref={view}
			className={classNames(styles.coverflow, isHeld && styles.held)}
			style={{
				...style,
				...({ "--transition": `${isStill ? 0 : transitionMs}ms` } as object),
			}}
		>
			<div
				className={styles.stage}
				style={{ blockSize: height }}
				{...(count > 1 && swipe)}
			>
				{items.map((item, at) => {
					const place = placeOf(at, position, count);
					const away = Math.abs(place);
					// The card is unmounted here, so its face starts afresh when it comes near
					// again.
					if (away > farthestCard) return null;
					const { x, turn, scale, opacity } = cardLook(place, count, row);
					const turned = turnsInDepth
						? `rotateY(calc(${-turn}deg * var(--side)))`
						: `rotate(calc(${turn}deg * var(--side)))`;
					// Nearer cards lie on top: zIndex is 100 in the middle, 90 one card away and
					// 60 at a distance of four. A card that is nearly transparent is inert, so
					// that nobody taps or focuses what they can't see.
					return (
						<button
							// biome-ignore lint/suspicious/noArrayIndexKey: each is its place
							key={at}
							type="button"
							className={styles.card}
							aria-label={
								item.title || item.sub || item.tag
									? undefined
									: appStrings.stepCounter({
											step: `${at + 1}`,
											count: `${count}`,
										})
							}
							aria-current={at === middle}
							inert={opacity < 0.05}
							style={{
								zIndex: 100 - Math.round(away * 10),
								inlineSize: card.width,
								blockSize: card.height,
								borderRadius: card.radius,
								transform: `perspective(1300px) translateX(calc(${x}px * var(--side))) ${turned} scale(${scale})`,
								opacity,
								filter:
									away > 1.5 && blur > 0 && opacity > 0
										? `blur(${blur}px)`
										: undefined,
							}}
							onClick={() => showCard(at)}
						>
							<CardFace item={item} beginMs={at * 700} {...labels} />
						</button>
					);
				})}
			</div>
			{dots && count > 0 && (
				<div className={styles.dots}>
					<Dots
						count={count}
						active={middle}
						size={7}
						activeWidth={22}
						gap={7}
						{...dots}
					/>
					<input
						type="range"
						min={1}
						max={count}
						value={middle + 1}
						aria-label={appStrings.stepCounter({
							step: `${middle + 1}`,
							count: `${count}`,
						})}
						aria-valuetext={items[middle]?.title || undefined}
						onChange={({ target }) => showCard(Number(target.value) - 1)}
					/>
				</div>
			)}
		</div>
	);
}

export const appCoverflow: WidgetBuilder = (given) => {
	const number = (key: string, otherwise: number) =>
		given.number(key) ?? otherwise;
	const height = Math.max(number("height", 460), 1);
	// Sizes follow from each other: by default 460 gives a card 423.2 high, 211.6 wide and a step
	// of about 137.5. The width stays at least 1 because swipes divide by it.
	const cardHeight = Math.max(height * number("cardHeightFactor", 0.92), 1);
	const cardWidth = Math.max(cardHeight * number("cardAspect", 0.5), 1);
	const gradient = gradientOf(given, "dotColor0", "dotColor1");
	const transitionMs = durationOf(given, "transitionMs", 600);
	return (
		<Coverflow
			items={recordsOf(given, "items", (at) => {
				const text = (key: string) => textIn(given, "items", at, key);
				return {
					image: text("image"),
					title: text("title"),
					sub: text("sub"),
					tag: text("tag"),
					video: text("video"),
					before: text("before"),
					after: text("after"),
				};
			})}
			initialIndex={given.integer("initialIndex") ?? 0}
			row={{
				sideScale: number("sideScale", 0.84),
				farScale: number("farScale", 0.7),
				turnDegrees: number("sideRotationDeg", 4),
				sideOpacity: number("sideOpacity", 0.55),
				farOpacity: number("farOpacity", 0),
				step: cardWidth * number("overlap", 0.65),
			}}
			turnsInDepth={given.flag("rotateY") ?? false}
			blur={number("farBlurSigma", 2)}
			height={height}
			card={{
				width: cardWidth,
				height: cardHeight,
				radius: number("radius", 28),
			}}
			// None goes before it has come.
			intervalMs={durationOf(given, "intervalMs", 2500, transitionMs + 100)}
			transitionMs={transitionMs}
			labels={{
				beforeLabel: given.text("beforeLabel") ?? "",
				afterLabel: given.text("afterLabel") ?? "",
				sweepMs: durationOf(given, "sweepMs", 5000, 1),
			}}
			dots={
				given.flag("dots")
					? { color: colorOf(given, "dotColor") ?? "#ffffff4d", gradient }
					: undefined
			}
			style={
				{
					"--mask-color": colorOf(given, "maskColor") ?? "#000000e6",
					"--mask-start": `${number("maskStart", 0.55) * 100}%`,
					"--gradient": gradient,
					"--title-size": rem(number("titleSize", 21)),
					"--sub": colorOf(given, "subColor") ?? "#d8d8e0",
					"--tag": colorOf(given, "tagBackground") ?? "#0e0a088c",
					"--tag-border": colorOf(given, "tagBorder") ?? "#ffffff1f",
				} as CSSProperties
			}
		/>
	);
};
