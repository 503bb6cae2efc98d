import { expect, test } from "vitest";
import { appStrings } from "../../../l10n/appStrings.ts";
import { ValueNotifier } from "../../../platform/notifier.ts";
import { overlayPanel } from "../../../ui/overlay/overlayPanel.ts";
import { Toolbox } from "../../tools/toolbox.ts";
import type { EditorSession } from "../session/editorSession.ts";
import { item, project } from "../timeline/timelineFixtures.ts";
import type { PanelTool } from "../tools/tool.ts";
import { toggleItemSelection } from "./groupFocus.ts";

/** What is said when another clip is tapped while a tool is open. */
function saidAfterTap(
	keepsOnLeave: boolean,
	isChanged: boolean,
	panelsWord?: () => boolean,
) {
	const ends: string[] = [];
	const toolbox = new Toolbox<EditorSession, PanelTool>(
		{} as EditorSession,
		() => ({
			isChanged: new ValueNotifier(isChanged),
			keep: async () => void ends.push("kept"),
			drop: async () => void ends.push("dropped"),
		}),
	);
	const selectedId = new ValueNotifier<string | undefined>("a");
	const session = {
		toolbox,
		selectedId,
		focusedGroup: new ValueNotifier(undefined),
		project: new ValueNotifier(
			project({ videoClips: [item("a", 0, 1), item("b", 0, 1)] }),
		),
		selectTimelineItem: (id?: string) => {
			selectedId.value = id;
		},
	} as unknown as EditorSession;
	const tool = { name: "opacity", icon: "opacity", keepsOnLeave } as const;
	toolbox.toggle({ ...tool, Panel: () => null });
	toolbox.keepsOnLeave = panelsWord;
	let said: unknown;
	const stop = overlayPanel.listen(() => {
		said = overlayPanel.value?.content;
	});
	overlayPanel.value = undefined;
	toggleItemSelection(session, "b");
	expect(selectedId.value).toBe("b");
	stop();
	return [ends[0], said];
}

test("a change that goes with its tool doesn't go without a word", () => {
	const { onlyConfirmedStays } = appStrings;
	expect(saidAfterTap(false, true)).toEqual(["dropped", onlyConfirmedStays]);
	expect(saidAfterTap(false, false)).toEqual(["dropped", undefined]);
	expect(saidAfterTap(true, true)).toEqual(["kept", undefined]);
	// A text without words, for one.
	const dropped = saidAfterTap(false, true, () => false);
	expect(dropped).toEqual(["dropped", undefined]);
});
