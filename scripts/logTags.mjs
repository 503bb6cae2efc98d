const imports = /import \{([^}]*)\} from ("[^"]*\/appLog\.ts");/;
const calls = /\blog(Error|Warning|Info|Debug)\b/;

/**
 * Lets each log entry name the source file that wrote it, which a built
 * bundle no longer tells: `import { logInfo } from …` becomes
 * `const { logInfo } = logFrom("thisFile")`.
 */
export function logTags() {
	return {
		name: "log-tags",
		enforce: "pre",
		transform(code, id) {
			const file = id.split("?")[0];
			const found = imports.exec(code);
			if (!found || !/\.tsx?$/.test(file)) return;
			const names = found[1].split(",").map((name) => name.trim());
			const logging = names.filter((name) => calls.test(name));
			if (!logging.length) return;
			const others = names.filter((name) => name && !calls.test(name));
			const tag = file
				.split("/")
				.pop()
				.replace(/\.tsx?$/, "");
			const lines = found[0].split("\n").length - 1;
			const replacement =
				`import { ${[...others, "logFrom as $logFrom"].join(", ")} } from ${found[2]}; ` +
				`const { ${logging.join(", ").replaceAll(" as ", ": ")} } = $logFrom("${tag}");` +
				"\n".repeat(lines);
			return { code: code.replace(found[0], () => replacement), map: null };
		},
	};
}
