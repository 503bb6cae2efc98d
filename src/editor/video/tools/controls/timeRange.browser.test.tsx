import { createRoot } from "react-dom/client";
import { expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import { Playback } from "../../film/playback.ts";
import { RecordingEngine } from "../../film/recordingEngine.testing.ts";
import type { EditorSession } from "../../session/editorSession.ts";
import { EditorSessionContext } from "../../useEditorSession.ts";
import { TimeRange } from "./TimeRange.tsx";

test("an end of a part that plays stops it, and shows its own picture from then on", async () => {
	const playback = new Playback(new RecordingEngine(), () => 10);
	const root = createRoot(
		document.body.appendChild(document.createElement("div")),
	);
	root.render(
		<EditorSessionContext value={{ playback } as EditorSession}>
			<TimeRange
				startSec={2}
				durationSec={5}
				value={[0, 4]}
				shortestSec={0.1}
				onChange={() => {}}
			/>
		</EditorSessionContext>,
	);
	const from = page.getByRole("slider").first();
	await expect.element(from).toBeInTheDocument();
	await playback.playPreviewRange(2, 4, { loops: true });
	from.element().focus();
	await userEvent.keyboard("{ArrowRight}");
	expect(playback.isPlaying.value).toBe(false);
	expect(playback.playhead.value).toBeCloseTo(2.05);
	await playback.stopPreviewPlayback({ restorePlayhead: true });
	expect(playback.playhead.value).toBeCloseTo(2.05);
	root.unmount();
});
