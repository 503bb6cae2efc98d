import { expect, test } from "vitest";
import { ValueNotifier } from "../../../platform/notifier.ts";
import type { TrackName } from "../../../project/projectDocument.ts";
import type { EditorSession } from "../session/editorSession.ts";
import { item, project } from "../timeline/timelineFixtures.ts";
import {
	followWithToolGroups,
	leaveToolGroup,
	openToolGroup,
} from "./openGroups.ts";

/** An editor in which an item of a track was just selected. */
function selectedOn(track: TrackName) {
	const selectedId = new ValueNotifier<string | undefined>(undefined);
	const session = {
		selectedId,
		focusedGroup: new ValueNotifier(undefined),
		project: new ValueNotifier(project({ [track]: [item("a", 0, 1)] })),
		toolbox: {
			group: new ValueNotifier(undefined),
			open: new ValueNotifier(undefined),
			leave: () => true,
		},
		playback: { isPlaying: new ValueNotifier(false) },
		selectTimelineItem: (clipId?: string) => {
			selectedId.value = clipId;
		},
		selectClipUnderPlayhead: () => {
			selectedId.value = "a";
		},
	} as unknown as EditorSession;
	followWithToolGroups(session);
	session.selectTimelineItem("a");
	return session;
}

test.each([
	["a clip", "videoClips", "editGroup", []],
	["what lies over the film", "videoOverlayClips", "editGroup", []],
	["a text", "textClips", "textGroup", [undefined, "textGroup"]],
] as const)(
	"the way back leads from %s to all groups",
	(_, track, group, after) => {
		const session = selectedOn(track);
		const { toolbox, selectedId } = session;
		expect(toolbox.group.value).toBe(group);
		leaveToolGroup(session);
		const [selected, open] = after;
		expect([selectedId.value, toolbox.group.value]).toEqual([selected, open]);
		leaveToolGroup(session);
		expect(toolbox.group.value).toBeUndefined();
	},
);

test("tools for clips take the clip in sight, also where the film has stopped", () => {
	const session = selectedOn("videoClips");
	const { toolbox, selectedId, playback } = session;
	leaveToolGroup(session);
	for (const group of ["editGroup", "videoAiEdit"] as const) {
		openToolGroup(session, group);
		expect([selectedId.value, toolbox.group.value]).toEqual(["a", group]);
	}
	playback.isPlaying.value = true;
	selectedId.value = undefined;
	toolbox.group.value = "videoAiEdit";
	playback.isPlaying.value = false;
	expect([selectedId.value, toolbox.group.value]).toEqual(["a", "videoAiEdit"]);
	openToolGroup(session, "textGroup");
	expect(toolbox.group.value).toBe("textGroup");
});
