import { useEffect, useEffectEvent, useState } from "react";
import {
	type Collage,
	type PeopleInPhoto,
	scaleFor,
} from "../../../../../engine/photo/collage.ts";
import type { Size } from "../../../../../engine/render/placement.ts";
import { appStrings } from "../../../../l10n/appStrings.ts";
import { pickMedia } from "../../../../media/gallery/pickMedia.ts";
import { ValueNotifier } from "../../../../platform/notifier.ts";
import { SliderRow } from "../../../../ui/components/SliderRow.tsx";
import { Strip } from "../../../../ui/components/Strip.tsx";
import { ToolIconButton } from "../../../../ui/components/ToolIconButton.tsx";
import { amount } from "../../../../ui/valueRange.ts";
import { cropFormats } from "../../../crop/cropFormats.ts";
import { facesIn, foundSoon } from "../../../faces/facesIn.ts";
import { ColorStrip } from "../../../tools/ColorStrip.tsx";
import { OnPicture } from "../../../tools/OnPicture.tsx";
import type { PhotoTool } from "../../session/photoSession.ts";
import { usePhotoSession } from "../../usePhotoSession.ts";
import { useWholeInSight } from "../../useWholeInSight.ts";
import { keepOtherPhoto } from "../keepOtherPhoto.ts";
import { type Arrangement, arrangementsOf } from "./arrangements.ts";
import styles from "./collage.module.css";
import { PhotosInPlace } from "./PhotosInPlace.tsx";

/** Puts other photos beside the photo, and a border around it. */
export const collage: PhotoTool = {
	name: "layout",
	icon: "collageLayout",
	keepsOnLeave: true,
	Panel: CollagePanel,
};

const mostPhotos = 12;
/** The widest gaps, in fractions of the shorter side. */
const widestGapShare = 0.12;
/** Nobody waits for it, and what finds faces may have to be fetched first. */
const patienceMs = 60_000;

const options = [
	"collageLayout",
	"collageRatio",
	"collageMargin",
	"collageBorder",
	"collageBackgroundColor",
] as const;

type Format = keyof typeof cropFormats;

function CollagePanel() {
	const session = usePhotoSession();
	useWholeInSight();
	const [option, setOption] = useState<(typeof options)[number]>(options[0]);
	const [format, setFormat] = useState<Format>("free");
	const [margin] = useState(() => new ValueNotifier(15));
	const [border] = useState(() => new ValueNotifier(15));
	const [offered] = useState<Collage>(() => ({
		photos: placed(arrangementsOf(1)[0]),
		color: "#ffffff",
		margin: (widestGapShare * 15) / 100,
		border: (widestGapShare * 15) / 100,
	}));
	const [made, setMade] = useState(offered);
	const arrangements = arrangementsOf(made.photos.length);
	/** By the paths of their photos, as soon as they are found. */
	const [people, setPeople] = useState<
		ReadonlyMap<string | undefined, PeopleInPhoto>
	>(new Map());

	const show = (change: Partial<Collage>) => {
		const next = { ...made, ...change };
		next.photos = next.photos.map((photo) => ({
			...photo,
			people: people.get(photo.path),
		}));
		setMade(next);
		session.tryEdit({ looks: [], collage: next });
	};
	const lookForPeople = async (
		path: string | undefined,
		{ width, height }: Size,
		picture: Promise<ImageBitmap>,
	) => {
		const faces = await foundSoon(facesIn(picture), patienceMs);
		const found = { faces, ratio: width / height };
		setPeople((people) => new Map(people).set(path, found));
	};
	const begin = useEffectEvent(() => {
		session.offerEdit({ looks: [], collage: made });
		void lookForPeople(undefined, session.size.value, session.picture());
	});
	useEffect(() => begin(), []);
	const showPeople = useEffectEvent(({ size }: typeof people) => {
		// As long as nothing is asked for, all of the photo is seen.
		if (size && made !== offered) show({});
	});
	useEffect(() => showPeople(people), [people]);

	const addPhotos = async () => {
		const picked = await session.toolbox.whileOpen(
			pickMedia("image/*", { several: true }),
		);
		const room = mostPhotos - made.photos.length;
		if (!picked?.length) return;
		const kept = await session.work(appStrings.layout, () =>
			Promise.all(
				picked
					.slice(0, room)
					.map((photo, at) => keepOtherPhoto(session, photo, `source_${at}`)),
			),
		);
		if (!kept) return;
		const all = [...made.photos, ...kept].map(({ path }) => path);
		const { scale = 1 } = made;
		const sizes = kept.map(({ size }) => size);
		show({
			photos: placed(arrangementsOf(all.length)[0], all),
			scale: scale * scaleFor(session.size.value, sizes),
		});
		for (const { path, size } of kept)
			void lookForPeople(path, size, session.preview.calls.pictureBeside(path));
	};
	const slider = (name: "margin" | "border", value: ValueNotifier<number>) => {
		const set = (to: number) => {
			value.value = to;
			show({ [name]: (widestGapShare * to) / 100 });
		};
		return { value, onInput: set, onChange: set };
	};
	return (
		<>
			<OnPicture toolbox={session.toolbox}>
				<PhotosInPlace collage={made} onChange={(photos) => show({ photos })} />
			</OnPicture>
			<div className={styles.panel}>
				{option === "collageLayout" && (
					<Strip label={appStrings.layout} selected={made.photos[0]?.cell}>
						{made.photos.length < mostPhotos && (
							<ToolIconButton
								icon="gallery"
								label={appStrings.add}
								onClick={addPhotos}
							/>
						)}
						{arrangements.length > 1 &&
							arrangements.map((cells, at) => (
								<ArrangementButton
									key={JSON.stringify(cells)}
									label={`${appStrings.layout} ${at + 1}`}
									cells={cells}
									isChosen={cells.every(
										(cell, at) =>
											JSON.stringify(cell) ===
											JSON.stringify(made.photos[at]?.cell),
									)}
									onChoose={() =>
										show({
											photos: placed(
												cells,
												made.photos.map(({ path }) => path),
											),
										})
									}
								/>
							))}
					</Strip>
				)}
				{option === "collageRatio" && (
					<Strip label={appStrings.ratio} selected={format}>
						{(Object.keys(cropFormats) as Format[]).map((name) => (
							<ToolIconButton
								key={name}
								icon={name}
								selected={name === format}
								onClick={() => {
									setFormat(name);
									show({ ratio: cropFormats[name] });
								}}
							/>
						))}
					</Strip>
				)}
				{option === "collageMargin" && (
					<SliderRow
						label={appStrings.margin}
						range={amount}
						{...slider("margin", margin)}
					/>
				)}
				{option === "collageBorder" && (
					<SliderRow
						label={appStrings.border}
						range={amount}
						{...slider("border", border)}
					/>
				)}
				{option === "collageBackgroundColor" && (
					<ColorStrip
						label={appStrings.backgroundColor}
						chosen={made.color}
						onChoose={(color) => show({ color })}
					/>
				)}
				<Strip label={appStrings.layout} selected={option}>
					{options.map((name) => (
						<ToolIconButton
							key={name}
							icon={name}
							label={
								name === "collageBackgroundColor" ? appStrings.color : undefined
							}
							selected={name === option}
							onClick={() => setOption(name)}
						/>
					))}
				</Strip>
			</div>
		</>
	);
}

/** Photos in their places; the edited one has no path. */
function placed(
	cells: Arrangement = [],
	paths: readonly (string | undefined)[] = [],
): Collage["photos"] {
	return cells.map((cell, at) => ({ cell, path: paths[at] }));
}

function ArrangementButton({
	label,
	cells,
	isChosen,
	onChoose,
}: {
	label: string;
	cells: Arrangement;
	isChosen: boolean;
	onChoose: () => void;
}) {
	return (
		<button
			type="button"
			className={styles.arrangement}
			aria-label={label}
			aria-pressed={isChosen}
			onClick={onChoose}
		>
			<svg viewBox="-1 -1 42 42" aria-hidden>
				{cells.map(({ left, top, width, height }) => (
					<rect
						key={`${left} ${top}`}
						x={left * 40 + 1}
						y={top * 40 + 1}
						width={width * 40 - 2}
						height={height * 40 - 2}
						rx={2}
					/>
				))}
			</svg>
		</button>
	);
}
