import { readFileSync, writeFileSync } from "node:fs";

/** Writes one that comes out of the "gl-transitions" collection; the others are written by hand. */
export function writeTransition(path, { from, values }) {
	if (!from) return;
	const collection = JSON.parse(
		readFileSync("node_modules/gl-transitions/gl-transitions.json", "utf8"),
	);
	const found = collection.find(({ name }) => name === from);
	if (!found) throw new Error(`There is no transition "${from}".`);
	writeFileSync(path, adapted(found, values));
}

/** What could be set is set for good, and it starts and ends gently. */
function adapted(
	{ name, author, license, glsl, paramsTypes, defaultParams },
	values = {},
) {
	const unused = Object.keys(values).filter((key) => !(key in paramsTypes));
	if (unused.length) throw new Error(`${name} has no ${unused}`);
	const body = glsl
		.replace(/^\s*uniform\s+(\w+)\s+([^;]+);.*$/gm, (_, type, names) =>
			names
				.match(/\w+/g)
				.filter((key) => key in paramsTypes)
				.map((key) => {
					const value = values[key] ?? defaultParams[key];
					return `const ${type} ${key} = ${constant(type, value)};`;
				})
				.join("\n"),
		)
		.replace(/\bprogress\b/g, "eased")
		.replace(/\btexture2D\b/g, "texture")
		.replace(/\r/g, "")
		.replace(/[ \t]+$/gm, "")
		.replace(/^\s*\/\/\s*(author|license|licence|name)\b.*\n/gim, "")
		.trim();
	return `// “${name}” by ${author} (${license}), from gl-transitions.
#define eased (progress * progress * (3.0 - 2.0 * progress))

${body}
`;
}

function constant(type, value) {
	const float = (number) =>
		Number.isInteger(+number) ? `${+number}.0` : String(+number);
	if (type === "float") return float(value);
	if (type === "int") return String(Math.trunc(value));
	if (type === "bool") return String(Boolean(value));
	const parts = value.map(type.startsWith("i") ? Math.trunc : float);
	return `${type}(${parts.join(", ")})`;
}
