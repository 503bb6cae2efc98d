/*
 * Draws the avatar and name of whoever gave a template, preferring what is known of that person
 * now over what the card carries.
 */
import type { TemplateCard } from "../../../protocol/templates/templates.ts";
import { Avatar } from "../../people/Avatar.tsx";
import { knownPerson } from "../../people/person.ts";
import { useValue } from "../../ui/useNotifier.ts";
import styles from "./Author.module.css";

interface AuthorProps {
	template: Pick<TemplateCard, "authorUserId" | "authorName" | "authorPhoto">;
	size?: number;
}

/** Who has given a template, as they were told last. */
export function Author({ template, size = 16 }: AuthorProps) {
	const { authorUserId, authorName, authorPhoto } = template;
	// The hook runs on every render, also without an author id. When no person comes back, the
	// card's own name and photo are shown.
	const person = useValue(knownPerson(authorUserId ?? ""));
	return (
		<span className={styles.author}>
			<Avatar photo={person ? person.photo : authorPhoto} size={size} />
			<span className={styles.name} dir="auto">
				{(person ? person.name : authorName) || "—"}
			</span>
		</span>
	);
}
