import type { ReactNode } from "react";
import styles from "./PageScreen.module.css";

const inline =
	/\*\*(?<strong>[^*]+)\*\*|\[(?<label>[^\]]+)\]\((?<address>(?:https?:\/\/|mailto:)[^)\s]+)\)|(?<mail>[\w.+-]+@[\w-]+(?:\.[\w-]+)*\w)/g;

/** Markdown as far as such pages need it: headings, lists, bold words and links. */
export function WrittenPage({ text }: { text: string }) {
	// Pages have a title of their own already.
	const blocks = text.replace(/^\s*# .*/, "").split(/\n\s*\n/);
	return (
		<article className={styles.page} dir="auto">
			{blocks.map((block, at) => (
				// biome-ignore lint/suspicious/noArrayIndexKey: the text never changes
				<Block key={at} text={block.trim()} />
			))}
		</article>
	);
}

function Block({ text }: { text: string }) {
	if (!text) return null;
	if (/^#+ /.test(text)) return <h2>{wordsOf(text.replace(/^#+ /, ""))}</h2>;
	if (!/^[-*] /.test(text)) return <p>{wordsOf(text)}</p>;
	return (
		<ul>
			{text
				.split(/^[-*] /m)
				.map((item) => item && <li key={item}>{wordsOf(item)}</li>)}
		</ul>
	);
}

function wordsOf(text: string): ReactNode[] {
	const words: ReactNode[] = [];
	let end = 0;
	for (const match of text.matchAll(inline)) {
		const { strong, label, address, mail } = match.groups ?? {};
		words.push(text.slice(end, match.index));
		end = match.index + match[0].length;
		words.push(
			strong ? (
				<strong key={end}>{strong}</strong>
			) : (
				<a
					key={end}
					href={address ?? `mailto:${mail}`}
					target="_blank"
					rel="noreferrer"
				>
					{label ?? mail}
				</a>
			),
		);
	}
	return [...words, text.slice(end)];
}
