import { appName } from "../l10n/appName.ts";
import { appStrings } from "../l10n/appStrings.ts";
import { classNames } from "../ui/components/classNames.ts";
import { Icon } from "../ui/icons/Icon.tsx";
import styles from "./marks.module.css";

/** What Pro is called, beside the name of the app. */
export function ProName() {
	return (
		<span className={styles.title}>
			{appName} <span className={styles.pro}>{appStrings.pro}</span>
		</span>
	);
}

/** A number of credits, as it stands on buttons and in bars. */
export function CreditAmount({
	credits,
	large,
}: {
	credits: number;
	large?: boolean;
}) {
	return (
		<span
			role="img"
			className={classNames(styles.credits, large && styles.large)}
			aria-label={appStrings.creditsCount({ count: credits })}
		>
			<Icon name="lightning" size={large ? 30 : 14} />
			{credits}
		</span>
	);
}
