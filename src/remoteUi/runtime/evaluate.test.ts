import { expect, test } from "vitest";
import type {
	Declaration,
	Library,
	Node,
	WidgetCall,
} from "../../../protocol/remoteUi/library.ts";
import { parseLibrary } from "../../../protocol/remoteUi/parseLibrary.ts";
import {
	Budget,
	evaluate,
	evaluateMap,
	type Scope,
	toData,
	toValue,
	type ValueMap,
} from "./evaluate.ts";

const data = {
	t: { title: "Hello" },
	list: [
		{ name: "a", size: 1 },
		{ name: "b", size: 2 },
	],
	grid: [[10, 11], [20]],
};

/** What a value of a document is, by what the app tells it. */
function meaningOf(text: string, state: object = {}): unknown {
	const library = parseLibrary(`widget root = X(value: ${text});`);
	const scope: Scope = {
		library,
		data: toValue(data) as ValueMap,
		args: toValue({ count: 3 }) as ValueMap,
		state: { values: toValue(state) as ValueMap, set() {} },
		loops: new Map(),
		budget: new Budget(),
	};
	const { root } = library.widgets.get("root") as Declaration;
	return toData(
		evaluateMap((root as WidgetCall).arguments, scope).get("value"),
	);
}

test.each([
	["0xFFB06EFF", 0xffb06eff],
	["-12", -12],
	["1.5e2", 150],
	[String.raw`"a\n\"b\" \u00e9"`, 'a\n"b" é'],
	["'it\\'s'", "it's"],
	["{ a: 1, 'b c': [true, false,], d: null, }", { a: 1, "b c": [true, false] }],
	["data.t.title", "Hello"],
	["data.t.missing.more", undefined],
	["data.grid.0.1", 11],
	["args.count", 3],
	["state.on", undefined],
	[
		"[...for one in data.list: { is: one.name }, { is: 'z' }]",
		[...[{ is: "a" }, { is: "b" }, { is: "z" }]],
	],
	["[...for row in data.grid: [...for at in row: at]]", [[10, 11], [20]]],
	["switch args.count { 1: 'one', 3.0: 'three', default: 'many' }", "three"],
	["switch state.on { true: 'yes', default: 'no' }", "no"],
	["/* before */ 1 // after\n", 1],
])("%s", (text, value) => {
	expect(meaningOf(text)).toEqual(value);
});

test("whole numbers and others stay apart", () => {
	const { widgets } = parseLibrary("widget root = X(a: 800, b: 800.0);");
	const { root } = widgets.get("root") as Declaration;
	const { entries } = (root as WidgetCall).arguments;
	expect(entries.get("a")).toEqual({ kind: "literal", value: 800 });
	expect(entries.get("b")).not.toEqual({ kind: "literal", value: 800 });
});

test("a document has libraries, and widgets with states of their own", () => {
	const library: Library = parseLibrary(`
		import core.widgets;
		import app;
		widget Row { on: false } = GestureDetector(
			onTap: [event "pick" { at: args.at }, set state.on = true],
			child: switch state.on { true: On(), default: Off() },
		);
		widget root = Column(children: [...for at in data.list: Row(at: at.size)]);
	`);
	expect(library.imports).toEqual(["core.widgets", "app"]);
	expect([...library.widgets.keys()]).toEqual(["Row", "root"]);
	expect(library.widgets.get("Row")?.state?.entries.size).toBe(1);
});

const deep = (open: string, close: string, times: number) =>
	`widget root = X(a: ${open.repeat(times)}1${close.repeat(times)});`;

/** Each is wrong in its own way, and told where. */
const wrong: [string, RegExp][] = [
	["widget", /Line 1, column 7: A name is missing/],
	["widget root", /"=" is missing/],
	["widget root = ", /A value is missing/],
	["widget root = X()", /";" is missing/],
	["widget root = X(;", /an entry is named/],
	["widget root = X(a);", /":" is missing/],
	["widget root = X(a: );", /A value is missing/],
	["widget root = X(a: 1 b: 2);", /"\)" is missing/],
	["widget root = X(a: 1, a: 2);", /"a" stands here twice/],
	["widget root = 5;", /A widget is made of another one/],
	[
		"widget root = X();\nwidget root = Y();",
		/Line 2, column 8: There is a widget/,
	],
	["widget switch = X();", /A name is missing/],
	["root = X();", /Here a widget is declared/],
	["import ;", /a library is named/],
	["import core.widgets", /";" is missing/],
	['widget root = X(a: "b);', /doesn't end in its line/],
	["widget root = X(a: 'b\n');", /doesn't end in its line/],
	[String.raw`widget root = X(a: "\x");`, /means nothing in a text/],
	["widget root = X(a: 12abc);", /"1" can't stand here/],
	["widget root = X(a: 0xZZ);", /can't stand here/],
	["widget root = X(a: #fff);", /Line 1, column 20: "#"/],
	["widget root = X(a: data.);", /a key or an index follows/],
	["widget root = X(a: data..b);", /a key or an index follows/],
	["widget root = X(a: in);", /"in" is no value/],
	["widget root = X(a: null);\nwidget b = X(a: [null]);", /"null" is no value/],
	["widget root = X(a: event tap {});", /event's name is missing/],
	['widget root = X(a: event "tap");', /"{" is missing/],
	["widget root = X(a: set data.b = 1);", /Only a state can be set/],
	["widget root = X(a: set state = 1);", /Which part/],
	[
		"widget root = X(a: switch 1 { default: 1, default: 2 });",
		/default already/,
	],
	["widget root = X(a: switch 1 { 1 });", /":" is missing/],
	["widget root = X(a: [...a in b: c]);", /"for" is missing/],
	["widget root = X(a: [...for a of b: c]);", /"in" is missing/],
	["widget root = X(a: [...for a in [1] a]);", /":" is missing/],
	["widget root = X(a: [1, 2);", /"\]" is missing/],
	["widget root = X(a: {b 1});", /":" is missing/],
	["/* never ends", /A comment that doesn't end/],
	["<script>alert(1)</script>", /can't stand here/],
	["{}", /Here a widget is declared/],
	["\0", /can't stand here/],
	[deep("[", "]", 5000), /nested too deeply/],
	[deep("{a:", "}", 5000), /nested too deeply/],
	[deep("X(a:", ")", 5000), /nested too deeply/],
	[`widget root = X(a: "${"a".repeat(300_000)}");`, /too long/],
];

test.each(wrong)("%.60s is refused", (text, problem) => {
	expect(() => parseLibrary(text)).toThrow(problem);
});

test("what describes more than can be shown ends", () => {
	const loops = `${"...for a in args.l: [".repeat(12)}1${"]".repeat(12)}`;
	const library = parseLibrary(`widget root = X(a: [${loops}]);`);
	const scope: Scope = {
		library,
		data: new Map(),
		loops: new Map(),
		budget: new Budget(),
		args: toValue({ l: Array(50).fill(1) }) as ValueMap,
	};
	const root = library.widgets.get("root")?.root as { arguments: Node };
	expect(() => evaluate(root.arguments, scope)).toThrow(RangeError);
});
