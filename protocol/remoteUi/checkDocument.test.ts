import { readFileSync } from "node:fs";
import { expect, test } from "vitest";
import { listShipped, shipped } from "../../scripts/shippedFiles.mjs";
import { checkDocument } from "./checkDocument.ts";

test.each([
	["widget page = Text();", /no widget "root"/],
	[
		"widget root = Column(children: [\n\tTxet(),\n]);",
		/Line 2, column 2: There is no widget Txet/,
	],
	[
		"widget root = Text(a: switch data.b { 1: [...for c in data.d: Txet()] });",
		/no widget Txet/,
	],
	[
		"widget root = A();\nwidget A = Center(child: B());\nwidget B = Center(child: A());",
		/Line 3, column 26: A lies within itself/,
	],
])("what could be read, but not drawn, is refused: %.40s", (text, problem) => {
	expect(() => checkDocument(text)).toThrow(problem);
});

test("a widget may hold itself as long as the data say so, and two others of a kind", () => {
	checkDocument(`
		widget root = Row(children: [Branch(), Branch()]);
		widget Branch = Center(child: switch args.deeper { true: Branch() });
	`);
});

test("the app's own documents are right", () => {
	const documents = listShipped().filter((path) => path.endsWith(".rfwtxt"));
	expect(documents.length).toBeGreaterThan(5);
	for (const path of documents)
		checkDocument(readFileSync(`${shipped}/${path}`, "utf8"));
});
