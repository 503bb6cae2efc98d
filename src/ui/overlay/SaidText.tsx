import { useValue } from "../useNotifier.ts";
import styles from "./SaidText.module.css";
import { said } from "./said.ts";

/** Screen readers read what changes in here; it has to be there before that. */
export function SaidText() {
	const news = useValue(said);
	return (
		<div role="status" className={styles.said}>
			{news && <span key={said.changes}>{news.text}</span>}
		</div>
	);
}
