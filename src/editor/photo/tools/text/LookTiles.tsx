import { useEffect, useRef, useState } from "react";
import { paintBoxText } from "../../../../../engine/render/text/boxText.ts";
import { openStorageFile } from "../../../../backend/storage/storageFiles.ts";
import { watchSight } from "../../../../content/catalog/watchSight.ts";
import { Strip } from "../../../../ui/components/Strip.tsx";
import styles from "./LookTiles.module.css";
import type { TextItem } from "./textItems.ts";
import type { TextLooks } from "./textLooks.ts";

interface Choice extends Pick<TextItem, "fontName" | "effectCode"> {
	id: string;
	name: string;
	/** The letters alone don't tell it. */
	showsName?: boolean;
}

interface LookTilesProps {
	label: string;
	looks: TextLooks;
	choices: readonly Choice[];
	chosen: string | undefined;
	onChoose: (id: string) => void;
}

/** Two letters in each of the looks to choose from. */
export function LookTiles({
	label,
	looks,
	choices,
	chosen,
	onChoose,
}: LookTilesProps) {
	return (
		<Strip label={label} selected={chosen} className={styles.strip}>
			{choices.map((choice) => (
				<button
					key={choice.id}
					type="button"
					className={styles.tile}
					aria-label={choice.name}
					aria-pressed={choice.id === chosen}
					onClick={() => onChoose(choice.id)}
				>
					<Sample looks={looks} {...choice} />
					{choice.showsName && <span>{choice.name}</span>}
				</button>
			))}
		</Strip>
	);
}

const size = { width: 68, height: 48 };

/** Painted once it comes into sight, which is also when its font is fetched. */
function Sample({
	looks,
	fontName,
	effectCode,
}: Pick<LookTilesProps, "looks"> & Pick<Choice, "fontName" | "effectCode">) {
	const canvas = useRef<HTMLCanvasElement>(null);
	const [isSeen, setSeen] = useState(false);
	useEffect(
		() =>
			canvas.current
				? watchSight(canvas.current, (isInSight) => isInSight && setSeen(true))
				: undefined,
		[],
	);
	useEffect(() => {
		const context = canvas.current?.getContext("2d");
		if (!isSeen || !context) return;
		context.reset();
		context.scale(devicePixelRatio, devicePixelRatio);
		const item = { text: "Aa", rotation: 0, fontName, effectCode } as TextItem;
		const box = {
			x: size.width / 2,
			y: size.height / 2,
			width: 56,
			height: 42,
		};
		void paintBoxText(context, looks.boxText(item, box), openStorageFile);
	}, [isSeen, looks, fontName, effectCode]);
	return (
		<canvas
			ref={canvas}
			width={size.width * devicePixelRatio}
			height={size.height * devicePixelRatio}
		/>
	);
}
