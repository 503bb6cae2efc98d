import { expect, test } from "vitest";
import { ValueNotifier } from "../../../platform/notifier.ts";
import { overlayPanel } from "../../../ui/overlay/overlayPanel.ts";
import { item, project } from "../timeline/timelineFixtures.ts";
import { tellOfBarsOnce } from "./tellOfBars.ts";

test("who first touches a clip that leaves bars is told how to fill the frame", () => {
	const clip = (clipId: string, sourceWidth: number, sourceHeight: number) =>
		item(clipId, 0, 1, { sourceWidth, sourceHeight });
	const selectedId = new ValueNotifier<string | undefined>(undefined);
	const film = project(
		{ videoClips: [clip("wide", 1280, 720), clip("tall", 1080, 1920)] },
		{ canvasWidth: 1920, canvasHeight: 1080 },
	);
	tellOfBarsOnce({ selectedId, project: new ValueNotifier(film) });
	selectedId.value = "wide";
	expect(overlayPanel.value).toBeUndefined();
	selectedId.value = "tall";
	expect(overlayPanel.value?.id).toBe("fill");
	overlayPanel.value = undefined;
	selectedId.value = "wide";
	selectedId.value = "tall";
	expect(overlayPanel.value).toBeUndefined();
});
