import {
	createContext,
	type ReactNode,
	use,
	useCallback,
	useMemo,
	useState,
} from "react";
import type {
	Declaration,
	Library,
	MapNode,
} from "../../../protocol/remoteUi/library.ts";
import { Arguments, type OnEvent } from "./arguments.ts";
import {
	type BoundWidget,
	Budget,
	evaluate,
	evaluateMap,
	type Scope,
	toValue,
	type Value,
	type ValueMap,
	type WidgetState,
} from "./evaluate.ts";

/** Draws one of the app's own widgets with what the document gives it. */
export type WidgetBuilder = (given: Arguments) => ReactNode;

/** The app's widgets by their names, as documents may use them. */
export type WidgetBuilders = Readonly<Record<string, WidgetBuilder>>;

interface Host {
	widgets: WidgetBuilders;
	onEvent: OnEvent;
}

const HostContext = createContext<Host | undefined>(undefined);

/** How many widgets a widget lies in. */
const DepthContext = createContext(0);
const mostDepth = 100;

const none: MapNode = { kind: "map", entries: new Map() };

interface RemoteScreenProps extends Host {
	library: Library;
	/** What the document sees as "data". */
	data: Readonly<Record<string, unknown>>;
}

/** The widget "root" of a document, alive: it hears what `data` becomes, and keeps its own states. */
export function RemoteScreen({
	library,
	data,
	widgets,
	onEvent,
}: RemoteScreenProps) {
	const host = useMemo(() => ({ widgets, onEvent }), [widgets, onEvent]);
	const root = useMemo((): BoundWidget => {
		const scope: Scope = {
			library,
			data: toValue(data) as ValueMap,
			args: new Map(),
			loops: new Map(),
			budget: new Budget(),
		};
		return {
			call: { kind: "widget", name: "root", arguments: none },
			scope,
		};
	}, [library, data]);
	root.scope.budget.renew();
	return (
		<HostContext value={host}>
			<RemoteWidget of={root} />
		</HostContext>
	);
}

/** A widget of a document: one that it describes itself, or one of the app's. */
export function RemoteWidget({ of: { call, scope } }: { of: BoundWidget }) {
	const host = use(HostContext) as Host;
	const depth = use(DepthContext);
	scope.budget.spend();
	if (depth === mostDepth)
		throw new RangeError(`${call.name} lies in too many others`);
	const given = evaluateMap(call.arguments, scope);
	const declared = scope.library.widgets.get(call.name);
	const build = Object.hasOwn(host.widgets, call.name)
		? host.widgets[call.name]
		: undefined;
	if (!declared && !build)
		throw new TypeError(`There is no widget ${call.name}`);
	return (
		<DepthContext value={depth + 1}>
			{declared ? (
				// Another one at its place begins with a state of its own.
				<DeclaredWidget
					key={call.name}
					declared={declared}
					given={given}
					scope={scope}
				/>
			) : (
				build?.(new Arguments(given, host.onEvent))
			)}
		</DepthContext>
	);
}

function DeclaredWidget({
	declared: { state: first = none, root },
	given,
	scope,
}: {
	declared: Declaration;
	given: ValueMap;
	scope: Scope;
}) {
	const [values, setValues] = useState(() => evaluateMap(first, scope));
	const { budget } = scope;
	const set = useCallback<WidgetState["set"]>(
		(path, value) => {
			// Only this part of the screen is drawn anew, and each tap may do that.
			budget.renew();
			setValues((values) => withValue(values, path, value) as ValueMap);
		},
		[budget],
	);
	const own: Scope = {
		...scope,
		args: given,
		state: { values, set },
		loops: new Map(),
	};
	const made = evaluate(root, own);
	if (typeof made !== "object" || !("widget" in made)) return null;
	return <RemoteWidget of={made.widget} />;
}

/** A copy in which the value at the path is another one; a way that leads nowhere changes nothing. */
function withValue(
	whole: Value,
	[key, ...path]: readonly (string | number)[],
	value: Value,
): Value {
	if (key === undefined) return value;
	if (whole instanceof Map) {
		const changed = new Map(whole);
		changed.set(String(key), withValue(whole.get(String(key)), path, value));
		return changed;
	}
	if (Array.isArray(whole) && typeof key === "number" && key in whole)
		return whole.with(key, withValue(whole[key], path, value));
	return whole;
}

/** Stands where a document names something that can't be drawn; seen by whoever writes it. */
export function Mistake({ children }: { children: string }) {
	return import.meta.env.DEV ? <code>{children}</code> : null;
}
