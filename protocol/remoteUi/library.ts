/** A number that is written with a point: 1.0 is another value than 1. */
export class Real {
	constructor(readonly value: number) {}
}

/** Where a value comes from: what a widget was given, the app's data, a widget's state, or a loop. */
export interface Reference {
	kind: "reference";
	from: "args" | "data" | "state" | { loop: string };
	path: readonly (string | number)[];
}

export interface WidgetCall {
	kind: "widget";
	name: string;
	/** Where it stands in its document. */
	at?: number;
	arguments: MapNode;
}

/** One of several values, by what another one is. */
export interface SwitchNode {
	kind: "switch";
	on: Node;
	cases: readonly { of: Node; value: Node }[];
	otherwise?: Node;
}

export interface EventNode {
	kind: "event";
	name: string;
	arguments: MapNode;
}

export interface SetStateNode {
	kind: "set";
	path: readonly (string | number)[];
	value: Node;
}

export interface LoopNode {
	kind: "loop";
	variable: string;
	in: Node;
	value: Node;
}

export interface MapNode {
	kind: "map";
	entries: ReadonlyMap<string, Node>;
}

export interface ListNode {
	kind: "list";
	items: readonly (Node | LoopNode)[];
}

export type Node =
	| { kind: "literal"; value: string | number | boolean | Real }
	| MapNode
	| ListNode
	| Reference
	| WidgetCall
	| SwitchNode
	| EventNode
	| SetStateNode;

/** A widget that a document describes itself. */
export interface Declaration {
	/** What its state is at first. */
	state?: MapNode;
	root: WidgetCall | SwitchNode;
}

/** What a document holds. */
export interface Library {
	/** The libraries that it needs, such as "core.widgets". */
	imports: readonly string[];
	widgets: ReadonlyMap<string, Declaration>;
}
