import { appStrings } from "../../l10n/appStrings.ts";
import { Icon } from "../../ui/icons/Icon.tsx";
import { askForWish } from "./askForWish.ts";
import styles from "./StyleTile.module.css";
import { startStyle } from "./startStyle.ts";

/** Among the styles: whatever else the user would like. */
export const WishTile = () => (
	<button
		type="button"
		className={styles.tile}
		onClick={() => startStyle(() => askForWish())}
	>
		<span className={styles.sign}>
			<Icon name="edit" size={40} />
		</span>
		<span className={styles.name}>{appStrings.customEdit}</span>
	</button>
);
