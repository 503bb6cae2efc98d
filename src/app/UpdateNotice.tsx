/*
 * Puts a question with two buttons on the screen and waits: the value a button hands to `close`
 * comes back from the awaited dialog.
 */
import { appStrings } from "../l10n/appStrings.ts";
import { Button } from "../ui/components/Button.tsx";
import { SlideIn } from "../ui/motion/SlideIn.tsx";
import { showAppDialog } from "../ui/overlay/dialogs.ts";
import styles from "./UpdateNotice.module.css";

/** Asks over the whole screen whether a newer version shall start now. */
export async function askToUpdate(): Promise<boolean> {
	const agreed = await showAppDialog<boolean>(
		(close) => (
			<div className={styles.notice}>
				<SlideIn id="question">
					<h2>{appStrings.newVersionLive}</h2>
					<p>{appStrings.newVersionQuestion}</p>
					<Button wide onClick={() => close(true)}>
						{appStrings.updateNow}
					</Button>
					<Button
						wide
						kind="outlined"
						tone="neutral"
						onClick={() => close(false)}
					>
						{appStrings.later}
					</Button>
				</SlideIn>
			</div>
		),
		{ barrierColor: "transparent", dismissible: false },
	);
	// A dialog that ends without a value counts as "later", so nothing starts without a clear yes.
	return agreed ?? false;
}
