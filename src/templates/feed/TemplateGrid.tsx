/*
 * Draws a long list of templates in blocks of twelve cards, of which only those near the screen
 * exist. followNear reports a range of block numbers: near holds that range, while drawn also
 * keeps the blocks just passed until nothing moves. A Block adds its cards one by one while it is
 * near. Cards that don't fill a whole block are drawn below the space in any case. showInGrid
 * finds a row by its number, so it also reaches cards that aren't drawn.
 */
import {
	type CSSProperties,
	memo,
	startTransition,
	useEffect,
	useRef,
	useState,
} from "react";
import type {
	TemplateCard,
	TemplateStatus,
} from "../../../protocol/templates/templates.ts";
import { Icon } from "../../ui/icons/Icon.tsx";
import { inOwnFrame } from "../../ui/inOwnFrame.ts";
import { useValueOf } from "../../ui/useNotifier.ts";
import { whenStill } from "../../ui/whenStill.ts";
import { Author } from "./Author.tsx";
import { compactCount } from "./compactCount.ts";
import { followNear, type Range } from "./followNear.ts";
import { StatusChip } from "./StatusChip.tsx";
import styles from "./TemplateGrid.module.css";
import { TemplatePicture } from "./TemplatePicture.tsx";
import { markedTemplate } from "./templateMarks.ts";

/** Whole rows with two, three, four and six columns. */
const perBlock = 12;

interface TemplateGridProps {
	templates: readonly TemplateCard[];
	onOpen: (template: TemplateCard) => void;
	/** Tells of each whether others see it. */
	withStatus?: boolean;
}

/**
 * However many templates there are, only the blocks near the screen are there: each has its
 * place in a space that is as high as all of them.
 */
export function TemplateGrid({
	templates,
	onOpen,
	withStatus,
}: TemplateGridProps) {
	// Counts full blocks only: 30 templates give 2 blocks, and the other 6 go into rest.
	const blocks = Math.floor(templates.length / perBlock);
	const space = useRef<HTMLDivElement>(null);
	const [near, setNear] = useState<Range>([0, 0]);
	// Those that were near, until nothing moves.
	const [drawn, setDrawn] = useState<readonly number[]>([]);
	useEffect(() => {
		let keep = () => {};
		// Subscribing once is enough: followNear reads data-blocks anew at each look, and a space
		// that grows with its blocks makes it look again.
		const stop = followNear(space.current as HTMLDivElement, (range) => {
			// New movement calls off the removal that was planned for the range before.
			keep();
			const all = numbersIn(range);
			// As a transition, drawing the new blocks can be interrupted by something more urgent,
			// such as a tap.
			startTransition(() => {
				setNear(range);
				// The Set drops doubles: 1, 2, 3 known and 3, 4 near give 1, 2, 3, 4. Block 3
				// keeps its key and so the cards it has already drawn.
				setDrawn((known) => [...new Set([...known, ...all])]);
			});
			// Taking all cards of a block away costs a cheap phone several frames.
			keep = whenStill(() => setDrawn(all));
		});
		return () => {
			keep();
			stop();
		};
	}, []);
	const cardsOf = (at: number) =>
		templates.slice(at * perBlock, (at + 1) * perBlock);
	// The slice that starts behind the last full block is the remainder, and it is empty when the
	// length divides by twelve.
	const rest = cardsOf(blocks);
	// After the list has become shorter, drawn may still hold numbers that no block has any more,
	// so these are filtered out.
	return (
		<div className={styles.grid}>
			<div
				ref={space}
				className={styles.space}
				style={{ "--blocks": blocks } as CSSProperties}
				data-blocks={blocks}
			>
				{drawn
					.filter((at) => at < blocks)
					.map((at) => (
						<Block
							key={at}
							at={at}
							isNear={near[0] <= at && at < near[1]}
							templates={cardsOf(at)}
							onOpen={onOpen}
							withStatus={withStatus}
						/>
					))}
			</div>
			{rest.length > 0 && (
				<div className={styles.block}>
					{rest.map((template) => (
						<Card
							key={template.id}
							template={template}
							onOpen={onOpen}
							status={withStatus ? template.status : undefined}
						/>
					))}
				</div>
			)}
		</div>
	);
}

/**
 * The second number is not included: [2, 5] gives 2, 3, 4.
 */
const numbersIn = ([from, to]: Range) =>
	Array.from({ length: to - from }, (_, at) => from + at);

/**
 * Brings a template into sight by its number: its card need not be there. `around` holds the
 * grid.
 */
export function showInGrid(around: Element | null, index: number): void {
	const grid = around?.querySelector(`.${styles.grid}`);
	if (!grid || index < 0) return;
	// A span stands in for the card just long enough to scroll to it. It has to be in the grid
	// before its style is read, as a detached element has no computed --columns.
	const place = document.createElement("span");
	place.className = styles.place as string;
	grid.append(place);
	const columns = Number(getComputedStyle(place).getPropertyValue("--columns"));
	// Rows count from 0: with 3 columns, index 7 is in row 2.
	place.style.setProperty("--row", `${Math.floor(index / columns)}`);
	// With "nearest", nothing scrolls when the row is already fully in sight.
	place.scrollIntoView({ block: "nearest" });
	place.remove();
}

interface BlockProps extends TemplateGridProps {
	at: number;
	isNear: boolean;
}

/**
 * Each render of the grid slices new arrays, so the comparison below goes through the cards
 * themselves. Without it every drawn block would render again whenever the grid does.
 */
const Block = memo(
	function Block({ at, isNear, templates, onOpen, withStatus }: BlockProps) {
		const [drawn, setDrawn] = useState(1);
		useEffect(() => {
			// Whoever has scrolled past meanwhile leaves the rest of it empty.
			if (!isNear || drawn >= perBlock) return;
			// Each new count runs the effect again, which asks for the next card, until all twelve
			// are there. Spreading them over frames keeps a new block from holding up the
			// scrolling.
			return inOwnFrame(() => startTransition(() => setDrawn(drawn + 1)));
		}, [isNear, drawn]);
		return (
			<div className={styles.near} style={{ "--at": at } as CSSProperties}>
				{templates.slice(0, drawn).map((template) => (
					<Card
						key={template.id}
						template={template}
						onOpen={onOpen}
						status={withStatus ? template.status : undefined}
					/>
				))}
			</div>
		);
	},
	(before, after) =>
		before.isNear === after.isNear &&
		before.onOpen === after.onOpen &&
		before.templates.length === after.templates.length &&
		before.templates.every((template, at) => template === after.templates[at]),
);

const Card = memo(function Card({
	template,
	onOpen,
	status,
}: {
	template: TemplateCard;
	onOpen: TemplateGridProps["onOpen"];
	status?: TemplateStatus;
}) {
	const { id, name, thumbnailR2Url } = template;
	// Of all the marks, a card needs only the number of likes, so only that is picked out.
	const likes = useValueOf(
		markedTemplate(id).marks,
		(marks) => marks.likeCount,
	);
	return (
		<button
			type="button"
			className={styles.card}
			data-tid={id}
			onClick={() => onOpen(template)}
		>
			<span className={styles.picture}>
				<TemplatePicture path={thumbnailR2Url} />
				{status && <StatusChip status={status} />}
			</span>
			<span className={styles.title}>
				<span dir="auto">{name}</span>
				{likes > 0 && (
					<span className={styles.likes}>
						<Icon name="heart" size={14} />
						{compactCount(likes)}
					</span>
				)}
			</span>
			<Author template={template} />
		</button>
	);
});
