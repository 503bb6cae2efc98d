/*
 * Lists the tiles of one kind of place and lets a tap choose among them. The record says which
 * slots exist, while the apply object finds the clip that currently fills each one. A tap goes
 * through choose, which pauses the film, changes the session's selection and, for clips, moves the
 * playhead to where the clip is seen. An empty clip slot has nothing to select, so its tap asks
 * for a file instead.
 */
import type { ReactNode } from "react";
import { useItemName } from "../../editor/video/timelineView/item/useItemName.ts";
import { useEditorSession } from "../../editor/video/useEditorSession.ts";
import { appStrings } from "../../l10n/appStrings.ts";
import type { TimelineItem } from "../../project/timelineItem.ts";
import { Strip } from "../../ui/components/Strip.tsx";
import { useValue } from "../../ui/useNotifier.ts";
import { PlaceTile } from "../PlaceTile.tsx";
import styles from "./ApplyPlaces.module.css";
import { pickForPlace } from "./pickForPlace.ts";
import { useKind } from "./placeKinds.ts";
import { sightOf } from "./sightOf.ts";
import type { TemplateApply } from "./templateApply.ts";

/** All that can be changed of one kind: clips, sounds or texts. A tap chooses one, a second tap none. */
export function ApplyPlaces({ apply }: { apply: TemplateApply }) {
	const session = useEditorSession();
	const kind = useKind();
	const selectedId = useValue(session.selectedId);
	// The value itself is not used. clipOf, textOf and mediaOf are plain calls, so the tiles need
	// this to draw again when the project changes.
	useValue(session.project);
	const { slots, textSlots, audioSlots } = useValue(apply.record);
	const choose = (clipId: string | undefined) => {
		if (session.playback.isPlaying.value) void session.playback.pause();
		// A second tap on the chosen tile gives undefined and so clears the selection.
		const chosen = clipId === selectedId ? undefined : clipId;
		session.selectTimelineItem(chosen);
		// Read only after the selection has changed, so that selectedItem is the new one. After a
		// second tap there is none, and the playhead stays where it is.
		const { selectedItem, project, playback } = session;
		if (selectedItem && kind === "clips")
			void playback.seek(sightOf(project.value, selectedItem));
	};

	// These three are functions, so that only the tiles of the current kind are built.
	const clips = () =>
		slots.map((slot, at) => {
			// Numbers count from 1 in the order of the slots: the slot at index 0 is shown as 1. A
			// picked video is pictured at the start of its trimmed part, anything else at 0.
			const { slotClipId, pickedAsset } = slot;
			const clip = apply.clipOf(slotClipId);
			return (
				<PlaceTile
					key={slotClipId}
					number={at + 1}
					seconds={apply.neededSec(slotClipId)}
					path={clip && apply.mediaOf(clip)}
					timeSec={pickedAsset?.type === "video" ? pickedAsset.trimStartSec : 0}
					crop={pickedAsset?.cropRect}
					isAiEdit={apply.aiPlaceOf(slotClipId) !== undefined}
					selected={clip !== undefined && clip.clipId === selectedId}
					// Places over the film may have stayed empty.
					onClick={() =>
						clip ? choose(clip.clipId) : void pickForPlace(apply, slotClipId)
					}
				/>
			);
		});
	const texts = () =>
		textSlots
			.filter(({ isVisible }) => isVisible)
			.map(({ slotOverlayId, userText, defaultText }) => {
				// Undefined when the text has no clip. The check below then keeps the tile from
				// looking pressed while nothing is selected, as undefined would equal undefined.
				const clipId = apply.textOf(slotOverlayId)?.clipId;
				return (
					<NamedTile
						key={slotOverlayId}
						selected={clipId !== undefined && clipId === selectedId}
						onClick={() => choose(clipId)}
					>
						{userText ?? defaultText}
					</NamedTile>
				);
			});
	const sounds = () =>
		audioSlots.flatMap(({ clipId, userName, defaultName }) => {
			const item = apply.clipOf(clipId);
			// An empty list makes flatMap leave out a sound whose clip is not in the project.
			if (!item) return [];
			return (
				<NamedTile
					key={clipId}
					selected={item.clipId === selectedId}
					onClick={() => choose(item.clipId)}
				>
					<SoundName item={item} otherwise={userName ?? defaultName} />
				</NamedTile>
			);
		});
	// Looked up by kind, so a new kind needs both its tiles and its hint here. The hint also
	// serves as the label of the strip.
	const { tiles, hint } = {
		clips: {
			tiles: clips,
			hint:
				selectedId === undefined
					? appStrings.tapClipToApplyChanges
					: appStrings.dragAndResize,
		},
		text: { tiles: texts, hint: appStrings.tapTextToChange },
		audio: {
			tiles: sounds,
			hint: audioSlots.length
				? appStrings.tapAudioToChange
				: appStrings.templateHasNoAudio,
		},
	}[kind];
	return (
		<div className={styles.places}>
			<p className={styles.hint}>{hint}</p>
			<Strip label={hint} selected={selectedId} className={styles.tiles}>
				{tiles()}
			</Strip>
		</div>
	);
}

interface NamedTileProps {
	selected: boolean;
	onClick: () => void;
	children: ReactNode;
}

function NamedTile({ selected, onClick, children }: NamedTileProps) {
	return (
		<button
			type="button"
			className={styles.named}
			aria-pressed={selected}
			onClick={onClick}
		>
			<span>{children || " "}</span>
		</button>
	);
}

/** In the user's language, where it comes from the app's own music. */
function SoundName({
	item,
	otherwise,
}: {
	item: TimelineItem;
	otherwise: string;
}) {
	// A hook can't be called in the loop over the sounds, so each name is a component of its own.
	// With || an empty name falls back as well, not just a missing one.
	return useItemName(item, "audioClips") || otherwise;
}
