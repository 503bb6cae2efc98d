import { readFileSync } from "node:fs";

/** Words that makeWords.py has turned into outlines; each is called by what it says. */
const words = JSON.parse(
	readFileSync(`${import.meta.dirname}/words.json`, "utf8"),
);

const path = (path, color, width, more = "") =>
	`<path d="${path}" fill="${color}" stroke="${color}" stroke-width="${width}" stroke-linejoin="round"${more}/>`;

export const wordStickers = Object.fromEntries(
	Object.entries(words).map(
		([name, { text, title, like, color, edge, path: line }]) => [
			name,
			{
				like,
				title: title ?? text.replace("\n", " ").replace("'", "’"),
				body: `<g transform="rotate(-5 64 64)">${[
					path(
						line,
						"#000000",
						17,
						' opacity=".16" transform="translate(1.5 4)"',
					),
					path(line, "#ffffff", 17),
					path(line, edge, 6, ' transform="translate(2 3)"'),
					path(line, edge, 6),
					`<path d="${line}" fill="${color}"/>`,
				].join("")}</g>`,
			},
		],
	),
);
