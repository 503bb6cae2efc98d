interface Thing {
	role: string;
	name: string;
	text: string;
	mark: string;
}

const thing =
	/^\s*- '?([\w-]+)(?: "((?:[^"\\]|\\.)*)")?.*?\[ref=(\w+)\](?:[^:]*: (.*))?/;

/** They are often called like a control within. */
const headings = new Set(["dialog", "heading", "region", "toolbar", "tablist"]);

/** The mark of what is called so on a screen as it is read out. */
export function markOf(wanted: string, screen: string): string {
	const things = screen.split("\n").flatMap((line): Thing[] => {
		const [, role = "", name = "", mark = "", text = ""] =
			thing.exec(line) ?? [];
		return mark
			? [
					{
						role,
						name: name.replace(/\\(.)/g, "$1"),
						text: unquoted(text),
						mark,
					},
				]
			: [];
	});
	const named = things.filter(({ name }) => name === wanted);
	const meant = [
		named.filter(({ role }) => !headings.has(role)),
		named,
		things.filter(({ text }) => text === wanted),
	];
	const found = meant.find(({ length }) => length) ?? [];
	const [only] = found;
	if (only && found.length === 1) return only.mark;
	if (only)
		throw new Error(
			`${found.length} things are called "${wanted}": ${found.map(({ role, mark }) => `${mark} (${role})`).join(", ")}. Say which one by its mark.`,
		);
	const near = things
		.map(({ name, text }) => name || text)
		.filter((name) => name.toLowerCase().includes(wanted.toLowerCase()));
	throw new Error(
		near.length
			? `Nothing is called exactly "${wanted}", but there is ${near.map((name) => `"${name}"`).join(", ")}.`
			: `Nothing on the screen is called "${wanted}". find_controls tells what is there.`,
	);
}

const unquoted = (text: string) =>
	/^".*"$/.test(text) ? (JSON.parse(text) as string) : text;
