import { Icon } from "../../ui/icons/Icon.tsx";
import styles from "./Author.module.css";

interface AuthorProps {
	name: string | null;
	size?: number;
}

/** Who has given a template. */
export function Author({ name, size = 16 }: AuthorProps) {
	return (
		<span className={styles.author}>
			<span className={styles.face} style={{ inlineSize: size }}>
				<Icon name="profile" size={size * 0.7} />
			</span>
			<span className={styles.name} dir="auto">
				{name || "—"}
			</span>
		</span>
	);
}
