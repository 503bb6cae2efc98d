import type { ComponentType } from "react";
import type { IconName } from "../../ui/icons/drawings.ts";
import type { EditorSession } from "../video/session/editorSession.ts";
import type { Feature } from "./feature.ts";

interface Entry {
	name: Feature;
	icon: IconName;
	/** Its letter on a keyboard; with Ctrl or Command when it begins with "mod+". */
	keys?: readonly string[];
	/** A switch of the remote configuration that takes the tool out of the bar. */
	remoteFlag?: string;
	/** What it changes, when keyframes can move that; the button tells whether they do. */
	keyframedProperty?: string;
	/** False where the tool, though it belongs there, can do nothing just now. */
	isEnabled?: (session: EditorSession) => boolean;
	/** Does without a selection; other tools then take the clip under the playhead. */
	worksUnselected?: boolean;
}

/** A tool that does its work at once. */
export interface ActionTool extends Entry {
	/** Runs straight from the tap, so that it may open a file chooser. */
	run: (session: EditorSession) => Promise<unknown>;
}

/** A tool with controls: it opens over the bar, and is then applied or left. */
export interface PanelTool extends Entry {
	/**
	 * Changes the selected item with `session.change`; what is shown when the tool is
	 * applied becomes one undo step.
	 */
	Panel: ComponentType;
	/** What the project's history calls the change, before the item's id; else the tool's name. */
	editName?: string;
	/** Going back keeps the change instead of dropping it. */
	keepsOnLeave?: boolean;
}

export type EditorTool = ActionTool | PanelTool;
