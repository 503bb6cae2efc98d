import { DocumentError } from "./documentError.ts";
import type {
	Declaration,
	Library,
	ListNode,
	LoopNode,
	MapNode,
	Node,
	SwitchNode,
} from "./library.ts";
import { Real } from "./library.ts";
import { type Token, tokensOf } from "./tokens.ts";

/** In characters; no screen needs a tenth of it. */
const longestDocument = 200_000;
const deepestNesting = 100;

const sources = ["args", "data", "state"] as const;
const keywords = new Set([
	"args",
	"data",
	"state",
	"event",
	"false",
	"set",
	"switch",
	"true",
	"import",
	"widget",
	"null",
	"for",
	"in",
	"default",
]);

/** Reads a document of widgets; fails with the place where it is wrong. */
export function parseLibrary(text: string): Library {
	if (text.length > longestDocument)
		throw new DocumentError(text, longestDocument, "The document is too long");
	return new Reader(text, tokensOf(text)).library();
}

class Reader {
	#next = 0;
	#depth = 0;
	readonly #loops: string[] = [];

	constructor(
		private readonly text: string,
		private readonly tokens: readonly Token[],
	) {}

	library(): Library {
		const imports: string[] = [];
		const widgets = new Map<string, Declaration>();
		while (this.#isName("import")) {
			const parts = [this.#word("a library")];
			while (this.#take(".")) parts.push(this.#word("a library"));
			imports.push(parts.join("."));
			this.#expect(";");
		}
		while (this.#token.kind !== "end") {
			if (!this.#isName("widget"))
				this.#fail("Here a widget is declared: widget root = …");
			const { at } = this.#token;
			const name = this.#newName();
			if (widgets.has(name))
				this.#fail(`There is a widget ${name} already`, at);
			const state =
				this.#token.kind === "sign" && this.#token.value === "{"
					? this.#map()
					: undefined;
			this.#expect("=");
			const rootAt = this.#token.at;
			const root = this.#value();
			if (root.kind !== "widget" && root.kind !== "switch")
				this.#fail("A widget is made of another one", rootAt);
			this.#expect(";");
			widgets.set(name, { state, root });
		}
		return { imports, widgets };
	}

	get #token(): Token {
		return this.tokens[this.#next] as Token;
	}

	#fail(problem: string, at = this.#token.at): never {
		throw new DocumentError(this.text, at, problem);
	}

	/** Takes a sign if it comes next. */
	#take(sign: string): boolean {
		const { kind } = this.#token;
		const isNext =
			kind === "sign" && (this.#token as { value: string }).value === sign;
		if (isNext) this.#next++;
		return isNext;
	}

	#expect(sign: string): void {
		if (!this.#take(sign)) this.#fail(`"${sign}" is missing here`);
	}

	/** Takes a word of the language if it comes next. */
	#isName(word: string): boolean {
		const token = this.#token;
		const isNext = token.kind === "name" && token.value === word;
		if (isNext) this.#next++;
		return isNext;
	}

	#word(what: string): string {
		const token = this.#token;
		if (token.kind !== "name" && token.kind !== "text")
			this.#fail(`Here ${what} is named`);
		this.#next++;
		return (token as { value: string }).value;
	}

	#newName(): string {
		const token = this.#token;
		if (token.kind !== "name" || keywords.has(token.value))
			this.#fail("A name is missing here");
		this.#next++;
		return (token as { value: string }).value;
	}

	#value(): Node {
		if (++this.#depth > deepestNesting) this.#fail("This is nested too deeply");
		const node = this.#read();
		this.#depth--;
		return node;
	}

	#read(): Node {
		const token = this.#token;
		switch (token.kind) {
			case "text":
			case "integer":
				this.#next++;
				return { kind: "literal", value: token.value };
			case "real":
				this.#next++;
				return { kind: "literal", value: new Real(token.value) };
			case "sign":
				if (token.value === "{") return this.#map();
				if (token.value === "[") return this.#list();
				break;
			case "name":
				return this.#named(token.value);
		}
		return this.#fail("A value is missing here");
	}

	#named(word: string): Node {
		const { at } = this.#token;
		this.#next++;
		if (word === "true" || word === "false")
			return { kind: "literal", value: word === "true" };
		if (word === "event") {
			const name = this.#token;
			if (name.kind !== "text") this.#fail("The event's name is missing");
			this.#next++;
			return {
				kind: "event",
				name: (name as { value: string }).value,
				arguments: this.#map(),
			};
		}
		if (word === "set") {
			if (!this.#isName("state")) this.#fail("Only a state can be set");
			const path = this.#path();
			if (!path.length) this.#fail("Which part of the state is set?");
			this.#expect("=");
			return { kind: "set", path, value: this.#value() };
		}
		if (word === "switch") return this.#switch();
		const source = sources.find((source) => source === word);
		if (source) return { kind: "reference", from: source, path: this.#path() };
		if (this.#loops.includes(word))
			return { kind: "reference", from: { loop: word }, path: this.#path() };
		if (keywords.has(word)) {
			this.#next--;
			this.#fail(`"${word}" is no value`);
		}
		const given = this.#entries("(", ")");
		return { kind: "widget", name: word, at, arguments: given };
	}

	#path(): (string | number)[] {
		const path: (string | number)[] = [];
		while (this.#take(".")) {
			const token = this.#token;
			this.#next++;
			if (token.kind === "real") {
				// Two indexes that follow each other look like one.
				const [, first, second] =
					/^(\d+)\.(\d+)/.exec(this.text.slice(token.at)) ?? [];
				if (first) path.push(Number(first), Number(second));
				else this.#fail("Here a key or an index follows", token.at);
			} else if (token.kind === "end" || token.kind === "sign")
				this.#fail("Here a key or an index follows", token.at);
			else path.push(token.value);
		}
		return path;
	}

	#switch(): SwitchNode {
		const on = this.#value();
		const cases: { of: Node; value: Node }[] = [];
		let otherwise: Node | undefined;
		this.#expect("{");
		while (!this.#take("}")) {
			if (this.#isName("default")) {
				if (otherwise) this.#fail("There is a default already");
				this.#expect(":");
				otherwise = this.#value();
			} else {
				const of = this.#value();
				this.#expect(":");
				cases.push({ of, value: this.#value() });
			}
			if (!this.#take(",")) {
				this.#expect("}");
				break;
			}
		}
		return { kind: "switch", on, cases, otherwise };
	}

	#map(): MapNode {
		return this.#entries("{", "}");
	}

	#entries(opening: string, closing: string): MapNode {
		const entries = new Map<string, Node>();
		this.#expect(opening);
		while (!this.#take(closing)) {
			const { at } = this.#token;
			const key = this.#word("an entry");
			if (entries.has(key)) this.#fail(`"${key}" stands here twice`, at);
			this.#expect(":");
			// What is null is as if it were not there.
			if (!this.#isName("null")) entries.set(key, this.#value());
			if (!this.#take(",")) {
				this.#expect(closing);
				break;
			}
		}
		return { kind: "map", entries };
	}

	#list(): ListNode {
		const items: (Node | LoopNode)[] = [];
		this.#expect("[");
		while (!this.#take("]")) {
			items.push(this.#take("...") ? this.#loop() : this.#value());
			if (!this.#take(",")) {
				this.#expect("]");
				break;
			}
		}
		return { kind: "list", items };
	}

	#loop(): LoopNode {
		if (!this.#isName("for")) this.#fail('"for" is missing after "..."');
		const variable = this.#newName();
		if (!this.#isName("in")) this.#fail('"in" is missing here');
		const list = this.#value();
		this.#expect(":");
		this.#loops.push(variable);
		const value = this.#value();
		this.#loops.pop();
		return { kind: "loop", variable, in: list, value };
	}
}
