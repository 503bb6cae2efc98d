/** More than that is told by `find_controls`. */
const mostNew = 40;
const mostGone = 8;

interface Line {
	/** What it says to somebody who reads or taps. */
	text: string;
	/** Nothing for mere words. */
	mark?: string;
}

function linesOf(screen: string): Line[] {
	const lines = screen.split("\n").map((line): Line => {
		const text = line
			.trim()
			.replace(/^- /, "")
			.replace(/ \[(ref=\w+|cursor=pointer|active)\]/g, "")
			.replace(/:$/, "")
			.replace(/^'(.*)'$/, "$1");
		return { text, mark: /\[ref=(\w+)\]/.exec(line)?.[1] };
	});
	return lines.filter(({ text }, at) => {
		const [, words] = /^generic: "?(.*?)"?$/.exec(text) ?? [];
		// Boxes say nothing, and the words in a button are its name.
		return words
			? !lines[at - 1]?.text.includes(words)
			: !/^(\w*$|\/)/.test(text);
	});
}

/** Tells in a few lines how one screen, as it is read out, differs from the one before. */
export function screenChanges(before: string, after: string): string[] {
	const [old, now] = [linesOf(before), linesOf(after)];
	const isNew = ({ text, mark }: Line) =>
		!old.some((line) => line.text === text && line.mark === mark);
	const isGone = ({ text, mark }: Line) =>
		mark && !now.some((line) => line.text === text || line.mark === mark);
	const fresh = now
		.filter(isNew)
		.map(({ text, mark }) => `- ${text}${mark ? ` [ref=${mark}]` : ""}`);
	const gone = old.filter(isGone).map(({ text }) => text);
	const told: string[] = [];
	if (fresh.length) told.push("New on the screen:", ...fresh.slice(0, mostNew));
	if (fresh.length > mostNew)
		told.push(`… and ${fresh.length - mostNew} more: find_controls tells all.`);
	if (gone.length && gone.length <= mostGone)
		told.push(`Gone: ${gone.join(", ")}`);
	return told;
}
