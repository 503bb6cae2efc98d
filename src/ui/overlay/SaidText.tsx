import styles from "./SaidText.module.css";
import { said } from "./said.ts";

/** Screen readers read what changes in here; it has to be there before that. */
export const SaidText = () => (
	<div ref={tellIn} role="status" className={styles.said} />
);

/** Whoever searches the page for words finds only those that are seen. */
function tellIn(region: HTMLElement | null) {
	if (!region) return;
	const place = region.appendChild(document.createElement("div"));
	const words = place.attachShadow({ mode: "closed" });
	const stop = said.listen(() => {
		const line = document.createElement("p");
		line.textContent = said.value?.text ?? "";
		words.replaceChildren(line);
	});
	return () => {
		stop();
		place.remove();
	};
}
