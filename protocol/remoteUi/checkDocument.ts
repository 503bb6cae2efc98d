import { DocumentError } from "./documentError.ts";
import type { Library, LoopNode, Node, WidgetCall } from "./library.ts";
import { parseLibrary } from "./parseLibrary.ts";
import { appWidgetNames, coreWidgetNames } from "./widgetNames.ts";

const known = new Set<string>([...coreWidgetNames, ...appWidgetNames]);

/** Reads a document as `parseLibrary` does, and fails also where it could be read, but not drawn. */
export function checkDocument(text: string): Library {
	const library = parseLibrary(text);
	const { widgets } = library;
	if (!widgets.has("root"))
		throw new DocumentError(text, text.length, 'There is no widget "root"');
	for (const { state, root } of widgets.values())
		for (const { name, at = 0 } of [...callsIn(root), ...callsIn(state)])
			if (!widgets.has(name) && !known.has(name))
				throw new DocumentError(text, at, `There is no widget ${name}`);
	const sound = new Set<string>();
	/** Fails where a widget always holds itself: it would never end. */
	const follow = (name: string, around: readonly string[]): void => {
		const declared = widgets.get(name);
		if (!declared || sound.has(name)) return;
		for (const call of callsIn(declared.root, "certain")) {
			if ([...around, name].includes(call.name))
				throw new DocumentError(
					text,
					call.at ?? 0,
					`${call.name} lies within itself`,
				);
			follow(call.name, [...around, name]);
		}
		sound.add(name);
	};
	for (const name of widgets.keys()) follow(name, []);
	return library;
}

/** The widgets that a value names, or only those that are drawn whatever the data are. */
function callsIn(
	node: Node | LoopNode | undefined,
	which: "all" | "certain" = "all",
): WidgetCall[] {
	const within = (...nodes: (Node | LoopNode | undefined)[]) =>
		nodes.flatMap((node) => callsIn(node, which));
	switch (node?.kind) {
		case "widget":
			return [node, ...within(node.arguments)];
		case "map":
			return within(...node.entries.values());
		case "list":
			return within(...node.items);
		case "event":
			return within(node.arguments);
		case "switch":
		case "loop":
		case "set":
			if (which === "certain") return [];
			if (node.kind === "switch")
				return within(
					node.on,
					node.otherwise,
					...node.cases.flatMap(({ of, value }) => [of, value]),
				);
			return node.kind === "loop"
				? within(node.in, node.value)
				: within(node.value);
		default:
			return [];
	}
}
