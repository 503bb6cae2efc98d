/** Each escaped letter: a pair that makes one, half of such a pair, nothing at all, or any other. */
const escapes = /\\u(d[89ab]..)\\u(d[c-f]..)|(\\u(?:0000|d[89a-f]..))|\\./gis;

/** The same JSON, with a sign for what is missing in place of letters that no database takes. */
export const storableJson = (text: string): string =>
	text.replace(escapes, (all, _first, _second, odd) => (odd ? "\\ufffd" : all));
