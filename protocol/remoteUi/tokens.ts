/*
 * Cuts a document's text into a flat list of tokens in one pass from left to right. tokensOf tries
 * one pattern at each position, turns the group that matched into a token and steps past it;
 * unescaped decodes quoted texts on the way. Where nothing matches, describe words the refusal,
 * and the DocumentError carries the position.
 */
import { DocumentError } from "./documentError.ts";

/** The smallest parts of a document. */
export type Token = { at: number } & (
	| { kind: "name" | "text"; value: string }
	| { kind: "integer" | "real"; value: number }
	| { kind: "sign"; value: string }
	| { kind: "end" }
);

/**
 * The sticky flag lets a match begin only at lastIndex, so no character is skipped unseen. An
 * empty real group marks an integer: 12 is one, 1.5 and 1e3 are not.
 */
const part =
	/(?<blank>(?:\s+|\/\/[^\n]*|\/\*[\s\S]*?\*\/)+)|(?<name>[A-Za-z_]\w*)|(?<hex>0[xX][\da-fA-F]+(?!\w))|(?<number>-?\d+(?<real>(?:\.\d+)?(?:[eE][+-]?\d+)?)(?![\w]))|(?<text>"(?:[^"\\\n]|\\.)*"|'(?:[^'\\\n]|\\.)*')|(?<sign>\.\.\.|=>|[{}()[\]:;,.=])/y;

const escapes: Record<string, string> = {
	b: "\b",
	f: "\f",
	n: "\n",
	r: "\r",
	t: "\t",
	'"': '"',
	"'": "'",
	"\\": "\\",
	"/": "/",
};

export function tokensOf(text: string): Token[] {
	const tokens: Token[] = [];
	let at = 0;
	while (at < text.length) {
		part.lastIndex = at;
		const found = part.exec(text);
		const groups = found?.groups;
		if (!found || !groups)
			throw new DocumentError(
				text,
				at,
				`${describe(text, at)} can't stand here`,
			);
		if (groups.name) tokens.push({ kind: "name", value: groups.name, at });
		else if (groups.hex || groups.number) {
			const value = Number(groups.hex ?? groups.number);
			if (Math.abs(value) > Number.MAX_SAFE_INTEGER)
				throw new DocumentError(text, at, "This number is too large");
			tokens.push({ kind: groups.real ? "real" : "integer", value, at });
		} else if (groups.text)
			tokens.push({
				kind: "text",
				value: unescaped(text, groups.text, at),
				at,
			});
		else if (groups.sign) tokens.push({ kind: "sign", value: groups.sign, at });
		// Blanks and comments get here without having left a token.
		at += found[0].length;
	}
	tokens.push({ kind: "end", at });
	return tokens;
}

function describe(text: string, at: number): string {
	const sign = text[at] as string;
	if (sign === '"' || sign === "'")
		return "A text that doesn't end in its line";
	if (text.startsWith("/*", at)) return "A comment that doesn't end";
	return `"${sign}"`;
}

function unescaped(document: string, quoted: string, at: number): string {
	// Offsets count from behind the opening quote, hence the 1 added below: for "ab\q" at 10 the
	// error points to 13.
	return quoted
		.slice(1, -1)
		.replace(/\\(?:u([\da-fA-F]{4})|(.))/g, (whole, code, sign, offset) => {
			if (code) return String.fromCharCode(Number.parseInt(code, 16));
			const meant = Object.hasOwn(escapes, sign) ? escapes[sign] : undefined;
			if (meant === undefined)
				throw new DocumentError(
					document,
					at + 1 + offset,
					`"${whole}" means nothing in a text`,
				);
			return meant;
		});
}
