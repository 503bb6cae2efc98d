import { createRoot } from "react-dom/client";
import { expect, test } from "vitest";
import { ValueNotifier } from "../../../../platform/notifier.ts";
import type { EditorSession } from "../../session/editorSession.ts";
import { item, project } from "../../timeline/timelineFixtures.ts";
import { EditorSessionContext } from "../../useEditorSession.ts";
import { withClipInSight } from "./clipInSight.tsx";

test("a tool's panel goes on to the clip that the playhead reaches, unless a finger holds it", async () => {
	const playhead = new ValueNotifier(0);
	const selectedId = new ValueNotifier<string | undefined>("one");
	const toolbox: Pick<EditorSession["toolbox"], "keepsOnLeave"> = {};
	const session = {
		selectedId,
		playback: {
			playhead,
			get chosenSec() {
				return playhead.value;
			},
		},
		project: new ValueNotifier(
			project({
				videoClips: [
					item("one", 0, 2),
					item("two", 2, 2),
					item("photo", 4, 2, { isImage: true }),
				],
			}),
		),
		toolbox: Object.assign(toolbox, {
			open: { value: { worksOn: ["video"] } },
		}),
		pixelsPerSecond: 50,
	} as unknown as EditorSession;
	let opened = 0;
	const Panel = withClipInSight(() => (
		<button type="button" ref={() => void opened++} />
	));
	const host = document.body.appendChild(document.createElement("div"));
	const root = createRoot(host);
	root.render(
		<EditorSessionContext value={session}>
			<Panel />
		</EditorSessionContext>,
	);
	await expect.poll(() => opened).toBe(1);
	await expect.poll(() => toolbox.keepsOnLeave?.()).toBe(false);
	const at = (timeSec: number) => {
		playhead.value = timeSec;
		return selectedId.value;
	};
	// At its last moment it is still the one that was selected.
	expect([at(1), at(2.01), at(2.1)]).toEqual(["one", "one", "two"]);
	await expect.poll(() => opened).toBeGreaterThan(1);
	expect(at(5)).toBe("two");
	// What was done to the first one stays, however the tool is left.
	expect(toolbox.keepsOnLeave?.()).toBe(true);

	const touch = (type: string) =>
		host.firstChild?.dispatchEvent(new PointerEvent(type, { bubbles: true }));
	touch("pointerdown");
	expect(at(1)).toBe("two");
	touch("pointerup");
	expect(at(1.1)).toBe("one");
	root.unmount();
});
