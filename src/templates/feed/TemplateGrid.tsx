import { memo, startTransition, useEffect, useRef, useState } from "react";
import type {
	TemplateCard,
	TemplateStatus,
} from "../../../protocol/templates/templates.ts";
import { ValueNotifier } from "../../platform/notifier.ts";
import { Icon } from "../../ui/icons/Icon.tsx";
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
/** So many cards a cheap phone draws between two frames while a finger moves the page. */
const cardsAtOnce = 1;

interface TemplateGridProps {
	templates: readonly TemplateCard[];
	onOpen: (template: TemplateCard) => void;
	/** Tells of each whether others see it. */
	withStatus?: boolean;
}

/**
 * However many templates there are, only the blocks near the screen hold any cards: the
 * others are as high as they would be, and empty.
 */
export function TemplateGrid({
	templates,
	onOpen,
	withStatus,
}: TemplateGridProps) {
	const blocks = Math.ceil(templates.length / perBlock);
	const grid = useRef<HTMLDivElement>(null);
	const [near] = useState(() => new ValueNotifier<Range>([0, 0]));
	useEffect(() => followNear(grid.current as HTMLDivElement, near), [near]);
	return (
		<div ref={grid} className={styles.grid}>
			{Array.from({ length: blocks }, (_, at) => (
				<Block
					// Templates only ever join at the end.
					// biome-ignore lint/suspicious/noArrayIndexKey: see above
					key={at}
					at={at}
					near={near}
					templates={templates.slice(at * perBlock, (at + 1) * perBlock)}
					onOpen={onOpen}
					withStatus={withStatus}
				/>
			))}
		</div>
	);
}

/**
 * Brings a template into sight by its number: its card need not be there. `around` holds the
 * grid.
 */
export function showInGrid(around: Element | null, index: number): void {
	const grid = around?.querySelector(`.${styles.grid}`);
	const block = grid?.children[Math.floor(index / perBlock)];
	if (!(block instanceof HTMLElement) || index < 0) return;
	const { gridTemplateColumns } = getComputedStyle(block);
	const columns = gridTemplateColumns.split(" ").length;
	const cell = block.getBoundingClientRect().width / columns;
	const place = document.createElement("span");
	place.className = styles.place as string;
	place.style.insetBlockStart = `${Math.floor((index % perBlock) / columns) * cell * (329 / 160)}px`;
	place.style.blockSize = `${cell * (329 / 160)}px`;
	block.style.position = "relative";
	block.append(place);
	place.scrollIntoView({ block: "nearest" });
	place.remove();
	block.style.position = "";
}

interface BlockProps extends TemplateGridProps {
	at: number;
	near: ValueNotifier<Range>;
}

const Block = memo(
	function Block({ at, near, templates, onOpen, withStatus }: BlockProps) {
		const [drawn, setDrawn] = useState(0);
		const isFull = templates.length === perBlock;
		useEffect(() => {
			if (!isFull) return;
			let wasNear = false;
			let keep = () => {};
			const look = () => {
				const [from, to] = near.value;
				const isNear = from <= at && at < to;
				if (isNear === wasNear) return;
				wasNear = isNear;
				keep();
				if (isNear) {
					startTransition(() => setDrawn((now) => now || cardsAtOnce));
					return;
				}
				startTransition(() => setDrawn((now) => (now < perBlock ? 0 : now)));
				// Taking all cards of a block away costs a cheap phone several frames.
				keep = whenStill(() => setDrawn(0));
			};
			look();
			const stop = near.listen(look);
			return () => {
				keep();
				stop();
			};
		}, [at, near, isFull]);
		useEffect(() => {
			if (!drawn || drawn >= perBlock) return;
			// Whoever has scrolled past meanwhile leaves it empty.
			const next = requestAnimationFrame(() =>
				startTransition(() => setDrawn((now) => now && drawn + cardsAtOnce)),
			);
			return () => cancelAnimationFrame(next);
		}, [drawn]);
		return (
			<div
				className={isFull ? styles.full : styles.block}
				data-near={drawn > 0 || undefined}
			>
				{templates.slice(0, isFull ? drawn : perBlock).map((template) => (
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
		before.onOpen === after.onOpen &&
		before.templates.length === after.templates.length &&
		before.templates.every((template, at) => template === after.templates[at]),
);

function Card({
	template,
	onOpen,
	status,
}: {
	template: TemplateCard;
	onOpen: TemplateGridProps["onOpen"];
	status?: TemplateStatus;
}) {
	const { id, name, thumbnailR2Url } = template;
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
}
