import type * as shared from "../../tools/tool.ts";
import type { EditorSession } from "../session/editorSession.ts";
import type { Selection } from "./selection.ts";

/** What is special about tools that work on the items of a film. */
interface OnItems {
	/** What it works on; all that its place in the lists allows when absent. */
	worksOn?: readonly Selection[];
	/** Does without a selection; other tools then take the clip under the playhead. */
	worksUnselected?: boolean;
	/** Makes other media for a clip, which can't be done while the server makes some, too. */
	makesVersion?: boolean;
	/** What it changes, when keyframes can move that; the button tells whether they do. */
	keyframedProperties?: readonly string[];
}

export interface ActionTool extends shared.ActionTool<EditorSession>, OnItems {}

/**
 * Its panel changes the film with `session.change`, or with `session.tryOut` where each
 * choice takes the place of the one before.
 */
export interface PanelTool extends shared.PanelTool<EditorSession>, OnItems {
	/** What the project's history calls the change, before the item's id; else the tool's name. */
	editName?: string;
	/** Shows the selected item alone while the tool is open; overlays perhaps not. */
	isolatesItem?: boolean | "clips";
	/** What fingers on the picture still move meanwhile; without this they look closer. */
	handles?: "overlays" | "everything";
}

export type VideoTool = ActionTool | PanelTool;
