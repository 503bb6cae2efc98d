import type {
	EventNode,
	Library,
	MapNode,
	Node,
	Reference,
	SetStateNode,
	WidgetCall,
} from "../../../protocol/remoteUi/library.ts";
import { Real } from "../../../protocol/remoteUi/library.ts";

/** A widget as a document describes it, with all that it refers to at its place. */
export interface BoundWidget {
	call: WidgetCall;
	scope: Scope;
}

/** Something that happens when the user does something. */
export type Reaction =
	| { event: string; arguments: ValueMap }
	| { setState: readonly (string | number)[]; value: Value; scope: Scope };

export type ValueMap = Map<string, Value>;

/** What a document can say; nothing for what is not there. */
export type Value =
	| string
	| number
	| boolean
	| Real
	| undefined
	| Value[]
	| ValueMap
	| { widget: BoundWidget }
	| { reaction: Reaction };

/** What a widget with a state of its own remembers. */
export interface WidgetState {
	values: ValueMap;
	set(path: readonly (string | number)[], value: Value): void;
}

/** What can be referred to at a place of a document. */
export interface Scope {
	library: Library;
	data: ValueMap;
	args: ValueMap;
	state?: WidgetState;
	loops: ReadonlyMap<string, Value>;
	budget: Budget;
}

/**
 * So many things a screen may be made of: a document can describe widgets that hold
 * themselves, or loops within loops.
 */
export class Budget {
	#left = 0;

	constructor(private readonly most = 5000) {
		this.renew();
	}

	/** A screen that is drawn anew has all of it again. */
	renew(): void {
		this.#left = this.most;
	}

	spend(): void {
		if (this.#left-- <= 0)
			throw new RangeError("This screen describes more than can be shown");
	}
}

export function evaluate(node: Node, scope: Scope): Value {
	scope.budget.spend();
	switch (node.kind) {
		case "literal":
			return node.value;
		case "map":
			return evaluateMap(node, scope);
		case "list":
			return node.items.flatMap((item): Value[] => {
				if (item.kind !== "loop") return [evaluate(item, scope)];
				const values = evaluate(item.in, scope);
				if (!Array.isArray(values)) return [];
				return values.map((value) =>
					evaluate(item.value, {
						...scope,
						loops: new Map([...scope.loops, [item.variable, value]]),
					}),
				);
			});
		case "reference":
			return referred(node, scope);
		case "widget":
			return { widget: { call: node, scope } };
		case "switch": {
			const on = evaluate(node.on, scope);
			const found = node.cases.find(({ of }) =>
				isSame(evaluate(of, scope), on),
			);
			const chosen = found?.value ?? node.otherwise;
			return chosen && evaluate(chosen, scope);
		}
		case "event":
			return { reaction: eventOf(node, scope) };
		case "set":
			return { reaction: changeOf(node, scope) };
	}
}

export function evaluateMap({ entries }: MapNode, scope: Scope): ValueMap {
	const values: ValueMap = new Map();
	for (const [key, node] of entries) {
		const value = evaluate(node, scope);
		if (value !== undefined) values.set(key, value);
	}
	return values;
}

const eventOf = (node: EventNode, scope: Scope): Reaction => ({
	event: node.name,
	arguments: evaluateMap(node.arguments, scope),
});

const changeOf = (node: SetStateNode, scope: Scope): Reaction => ({
	setState: node.path,
	value: evaluate(node.value, scope),
	scope,
});

function referred({ from, path }: Reference, scope: Scope): Value {
	if (typeof from === "object")
		return valueAt(scope.loops.get(from.loop), path);
	if (from === "state") return valueAt(scope.state?.values, path);
	return valueAt(scope[from], path);
}

/** The value below another one; nothing when the way leads nowhere. */
export function valueAt(
	value: Value,
	path: readonly (string | number)[],
): Value {
	let found = value;
	for (const key of path) {
		if (found instanceof Map) found = found.get(String(key));
		else if (Array.isArray(found) && typeof key === "number")
			found = found[key];
		else return undefined;
	}
	return found;
}

function isSame(one: Value, other: Value): boolean {
	const plain = (value: Value) => (value instanceof Real ? value.value : value);
	return plain(one) === plain(other);
}

/** What the app tells a document: whole numbers are integers, unless they are `Real`. */
export function toValue(data: unknown): Value {
	if (Array.isArray(data)) return data.map(toValue);
	if (data instanceof Real) return data;
	if (typeof data === "number")
		return Number.isInteger(data) ? data : new Real(data);
	if (typeof data === "object" && data !== null)
		return new Map(
			Object.entries(data).map(([key, value]) => [key, toValue(value)]),
		);
	if (typeof data === "string" || typeof data === "boolean") return data;
	return undefined;
}

/** The same back, for whoever hears an event. */
export function toData(value: Value): unknown {
	if (value instanceof Real) return value.value;
	if (Array.isArray(value)) return value.map(toData);
	if (value instanceof Map)
		return Object.fromEntries(
			[...value].map(([key, value]) => [key, toData(value)]),
		);
	return typeof value === "object" ? undefined : value;
}
