import type { PageName } from "../../protocol/pages.ts";
import { appStrings } from "../l10n/appStrings.ts";
import { openPage, pageTitle } from "../ui/routes/openPage.ts";
import styles from "./Agreement.module.css";

const pages: readonly PageName[] = ["terms-of-use", "privacy-policy"];

/** What people agree to by signing up, and where to read it. */
export function Agreement() {
	return (
		<footer className={styles.agreement}>
			{appStrings.agreeToTerms}
			<div>
				{pages.map((name) => (
					<button key={name} type="button" onClick={() => void openPage(name)}>
						{pageTitle(name)}
					</button>
				))}
			</div>
		</footer>
	);
}
