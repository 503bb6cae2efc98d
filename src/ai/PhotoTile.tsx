import { appStrings } from "../l10n/appStrings.ts";
import { useObjectUrl } from "../media/view/useObjectUrl.ts";
import { Icon } from "../ui/icons/Icon.tsx";
import styles from "./PhotoTile.module.css";

interface PhotoTileProps {
	photo: File | undefined;
	disabled?: boolean;
	onClick: () => void;
}

/** The photo that a tool works on; a tap chooses another one. */
export function PhotoTile({ photo, disabled, onClick }: PhotoTileProps) {
	const url = useObjectUrl(photo);
	return (
		<button
			type="button"
			className={styles.tile}
			aria-label={appStrings.selectImage}
			// As long as there is none, a larger button beside it says the same.
			{...(!photo && { tabIndex: -1, "aria-hidden": true })}
			disabled={disabled}
			onClick={onClick}
		>
			{url ? (
				<img src={url} alt="" draggable={false} />
			) : (
				<Icon name="add" size={24} />
			)}
		</button>
	);
}
