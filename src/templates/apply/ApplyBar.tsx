/*
 * Draws the row of tools under a filled template. While nothing is selected it offers the kinds
 * clips, audio and text, and a tap on one writes the toolbox's group. Once a place is selected,
 * the row for the current kind takes over, and its buttons act on that selection through the
 * session or the apply object. Going back clears the selection, which brings the kinds back.
 */
import { ToolBar } from "../../editor/tools/ToolBar.tsx";
import { isAtServer } from "../../editor/video/clipJobs/isAtServer.ts";
import { selectionOf } from "../../editor/video/tools/selection.ts";
import { videoVolume } from "../../editor/video/tools/sound/volume.tsx";
import { startTool } from "../../editor/video/tools/startTool.ts";
import type { VideoTool } from "../../editor/video/tools/tool.ts";
import { useEditorSession } from "../../editor/video/useEditorSession.ts";
import { storedJobs } from "../../jobs/storedJobs.ts";
import { appStrings } from "../../l10n/appStrings.ts";
import { ToolIconButton } from "../../ui/components/ToolIconButton.tsx";
import { showErrorToast } from "../../ui/overlay/toasts.ts";
import { useNotifier, useValue, useValueOf } from "../../ui/useNotifier.ts";
import { pickForPlace } from "./pickForPlace.ts";
import { useKind } from "./placeKinds.ts";
import type { TemplateApply } from "./templateApply.ts";
import { sound } from "./tools/sound.tsx";
import { hasOtherParts, trim } from "./tools/trim.tsx";
import { words } from "./tools/words.tsx";

/** What can be done with the chosen place; without one, the kinds of places. */
export function ApplyBar({ apply }: { apply: TemplateApply }) {
	const session = useEditorSession();
	const { toolbox } = session;
	const kind = useKind();
	const selectedId = useValue(session.selectedId);
	const selection = useValueOf(session.project, (project) =>
		selectionOf(project, selectedId),
	);
	const { textSlots } = useValue(apply.record);
	// What a model has made is not replaced by chance: undo brings back what was picked.
	const isMade = apply.slotOf(selectedId)?.aiApplied;
	// isAtServer below is a plain call, so the bar has to draw again when the stored jobs change.
	// Without this, Trim would keep its old disabled state after a job has started or ended.
	useNotifier(storedJobs);
	// What is paid is the part that is seen now.
	const isBeingMade = isAtServer(session.projectFolder, selectedId);
	const hasTexts = textSlots.length > 0;

	// The slot is looked up at the tap. A selection that belongs to no slot gives undefined, and
	// then nothing is picked.
	const replace = () => {
		const slot = apply.slotOf(selectedId);
		if (slot) void pickForPlace(apply, slot.slotClipId);
	};
	/** Photos have neither a length nor a sound. */
	const isVideo = selection === "video" || selection === "videoOverlay";
	// Gives back a handler and starts nothing itself, which is why startTrim calls the result once
	// more. For a photo the handler only shows the refusal, so each tool brings its own wording.
	const startForVideo = (tool: VideoTool, refusal: string) => () =>
		isVideo ? startTool(session, tool) : void showErrorToast(refusal);
	const startTrim = () => {
		// Read from the session at the tap. A video without other parts to show gets its own
		// message, while a photo fails isVideo, falls to the else branch and is told that trimming
		// is for videos.
		const { selectedItem } = session;
		if (isVideo && selectedItem && !hasOtherParts(selectedItem))
			void showErrorToast(appStrings.wholeVideoShown);
		else startForVideo(trim, appStrings.trimVideoSlotsOnly)();
	};

	// One row for each kind, plus "nothing" for when no place is selected; the keys have to match
	// what useKind returns. In the first row the filter's own kind hides the outer one, while the
	// map further down compares with the outer kind, the one that is current.
	const tools = {
		nothing: (
			<>
				{(["clips", "audio", "text"] as const)
					.filter((kind) => kind !== "text" || hasTexts)
					.map((each) => (
						<ToolIconButton
							key={each}
							icon={each}
							label={appStrings[each]}
							selected={each === kind}
							onClick={() => {
								// Only the group changes here. Nothing gets selected, so this same
								// row stays in view with another button marked.
								toolbox.group.value = each;
							}}
						/>
					))}
			</>
		),
		clips: (
			<>
				<ToolIconButton
					icon="replaceItem"
					label={appStrings.replace}
					disabled={isMade}
					onClick={replace}
				/>
				<ToolIconButton
					icon="videoVolume"
					label={appStrings.volume}
					onClick={startForVideo(videoVolume, appStrings.volumeVideoSlotsOnly)}
				/>
				<ToolIconButton
					icon="trim"
					label={appStrings.trim}
					disabled={isMade || isBeingMade}
					onClick={startTrim}
				/>
			</>
		),
		audio: (
			<ToolIconButton
				icon="replaceItem"
				label={appStrings.replace}
				onClick={() => startTool(session, sound)}
			/>
		),
		text: (
			<>
				<ToolIconButton
					icon="editText"
					label={appStrings.edit}
					onClick={() => startTool(session, words)}
				/>
				<ToolIconButton
					icon="deleteItem"
					label={appStrings.deleteLabel}
					onClick={() =>
						selectedId && void session.deleteTimelineItem(selectedId)
					}
				/>
			</>
		),
	};
	// The back button exists only with a selection, as there is nothing to go back from otherwise.
	return (
		<ToolBar
			toolbox={toolbox}
			onBack={
				selectedId === undefined
					? undefined
					: () => session.selectTimelineItem(undefined)
			}
		>
			{tools[selectedId === undefined ? "nothing" : kind]}
		</ToolBar>
	);
}
