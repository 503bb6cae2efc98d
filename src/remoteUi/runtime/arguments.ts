import { Real } from "../../../protocol/remoteUi/library.ts";
import {
	type BoundWidget,
	type Reaction,
	toData,
	toValue,
	type Value,
	type ValueMap,
	valueAt,
} from "./evaluate.ts";

type Path = readonly (string | number)[];

/** Hears what a screen's widgets tell, with whatever they add. */
export type OnEvent = (name: string, data: Record<string, unknown>) => void;

/**
 * What a document gives a widget. Each read answers only a value of its own kind: whatever
 * else stands there is as if it were missing.
 */
export class Arguments {
	constructor(
		private readonly values: ValueMap,
		private readonly onEvent: OnEvent,
	) {}

	text(...path: Path): string | undefined {
		const value = valueAt(this.values, path);
		return typeof value === "string" ? value : undefined;
	}

	/** 800.0 is none. */
	integer(...path: Path): number | undefined {
		const value = valueAt(this.values, path);
		return typeof value === "number" ? value : undefined;
	}

	/** An integer is one, too. */
	number(...path: Path): number | undefined {
		const value = valueAt(this.values, path);
		if (value instanceof Real) return value.value;
		return typeof value === "number" ? value : undefined;
	}

	flag(...path: Path): boolean | undefined {
		const value = valueAt(this.values, path);
		return typeof value === "boolean" ? value : undefined;
	}

	/** How many items a list has; 0 where there is none. */
	length(...path: Path): number {
		const value = valueAt(this.values, path);
		return Array.isArray(value) ? value.length : 0;
	}

	/** Several texts may stand for one. */
	words(...path: Path): string {
		const value = valueAt(this.values, path);
		const parts = Array.isArray(value) ? value : [value];
		return parts
			.map((part) => (part instanceof Real ? part.value : part))
			.filter((part) => typeof part === "string" || typeof part === "number")
			.join("");
	}

	/** Whatever stands there, for whoever wrote the document. */
	shown(...path: Path): string {
		return String(JSON.stringify(toData(valueAt(this.values, path))));
	}

	child(...path: Path): BoundWidget | undefined {
		return widgetOf(valueAt(this.values, path));
	}

	children(...path: Path): BoundWidget[] {
		const value = valueAt(this.values, path);
		const items = Array.isArray(value) ? value : [];
		return items.map(widgetOf).filter((widget) => !!widget);
	}

	/** Runs all that stands there, in its order; nothing when nothing does. */
	handler(
		...path: Path
	): ((more?: Record<string, unknown>) => void) | undefined {
		const value = valueAt(this.values, path);
		const reactions = (Array.isArray(value) ? value : [value]).flatMap(
			(item): Reaction[] =>
				isObject(item) && "reaction" in item ? [item.reaction] : [],
		);
		if (!reactions.length) return undefined;
		return (more = {}) => {
			for (const reaction of reactions)
				if ("event" in reaction) {
					const said = toData(reaction.arguments) as Record<string, unknown>;
					this.onEvent(reaction.event, { ...said, ...more });
				} else
					reaction.scope.state?.set(
						reaction.setState,
						toValue(toData(reaction.value)),
					);
		};
	}
}

const isObject = (
	value: Value,
): value is Exclude<Value, string | number | boolean | undefined> =>
	typeof value === "object";

const widgetOf = (value: Value): BoundWidget | undefined =>
	isObject(value) && "widget" in value ? value.widget : undefined;
