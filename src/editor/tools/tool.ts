import type { ComponentType } from "react";
import type { JobRoute } from "../../../protocol/jobs.ts";
import type { RemoteSwitch } from "../../../protocol/remoteConfig.ts";
import type { PaidTool } from "../../../protocol/store.ts";
import type { ValueNotifier } from "../../platform/notifier.ts";
import type { Feature } from "../../project/feature.ts";
import type { IconName } from "../../ui/icons/drawings.ts";

/*
 * A tool is one file that says here all that is special about it, and its place in the
 * list of its editor. `E` is the open editor that it works on.
 */

interface Entry<E> {
	name: Feature;
	icon: IconName;
	/** What it is called, where the icon's caption doesn't say what it does. */
	caption?: () => string;
	/** Its letter on a keyboard; with Ctrl or Command when it begins with "mod+". */
	keys?: readonly string[];
	/** A switch of the remote configuration that takes the tool out of the bar. */
	remoteFlag?: RemoteSwitch;
	/** The work that it needs done: it is only offered where somebody can do that. */
	route?: JobRoute;
	/** False where the tool, though it belongs there, can do nothing just now. */
	isEnabled?: (editor: E) => boolean;
}

/** A tool that does its work at once. */
export interface ActionTool<E> extends Entry<E> {
	/** Runs straight from the tap, so that it may open a file chooser. */
	run: (editor: E) => Promise<unknown>;
}

/** A tool with controls. Opening it begins a trial, which is then kept or dropped. */
export interface PanelTool<E> extends Entry<E> {
	Panel: ComponentType;
	/** What its panel is headed with, where that says more than the caption. */
	title?: () => string;
	/** Has no use for the timeline, whose room the picture gets. */
	hidesTimeline?: boolean;
	/** Takes back on ✕ what the tool has put in place step by step. */
	onDrop?: (editor: E) => Promise<unknown>;
	/**
	 * Turning to another tool, or going back, keeps the change instead of dropping it: for
	 * what was written or made by hand, which nobody wants to do once more. Where that
	 * depends on what was done, the panel tells (see `useKeepsOnLeave`).
	 */
	keepsOnLeave?: boolean;
	/** What it makes is there at once, and may have a price: keeping it is paid as this. */
	paidAs?: PaidTool;
}

/** What an open tool has changed so far. */
export interface Trial {
	/** Whether there is anything to keep. */
	readonly isChanged: ValueNotifier<boolean>;
	/** Forgets what the tool has done by itself: whoever turns away did not ask for it. */
	withdrawOffer?(): void;
	/** It holds what the server has made, mostly for credits: only ✕ drops that, after asking. */
	isDear?(): boolean;
	/** The user turns away: what the server still works on for the tool goes on without it. */
	leaveWork?(): void;
	/** Makes it one undo step. */
	keep(): Promise<void>;
	drop(): Promise<void>;
}
