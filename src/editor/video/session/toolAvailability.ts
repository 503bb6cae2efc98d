import {
	findItem,
	type ProjectState,
} from "../../../project/projectDocument.ts";

/** The tools that do not work on every kind of item. */
export type SelectionTool =
	"replaceItem" | "deleteItem" | "videoRotate" | "animations";

/** Whether a tool can do something with what is selected. */
export function isToolAvailable(
	tool: SelectionTool,
	project: ProjectState,
	selectedId: string | undefined,
): boolean {
	const selected =
		selectedId === undefined ? undefined : findItem(project, selectedId);
	switch (tool) {
		case "replaceItem":
			return !selected?.item.tuneValues;
		case "deleteItem":
			return selected?.track !== "videoClips" || project.videoClips.length > 1;
		case "videoRotate":
			return !selected || selected.track === "videoClips";
		case "animations":
			return (
				selected?.track === "videoClips" ||
				selected?.track === "videoOverlayClips"
			);
	}
}
