/*
 * Draws the button that opens the profile page, with the photo of a signed-in account or an avatar
 * without one for guests and while no account is there.
 */
import { currentAccount } from "../../backend/account/account.ts";
import { appStrings } from "../../l10n/appStrings.ts";
import { Avatar } from "../../people/Avatar.tsx";
import { usePerson } from "../../people/person.ts";
import { navigateToRoute } from "../../ui/routes/routes.tsx";
import { useValue } from "../../ui/useNotifier.ts";
import styles from "./ProfileButton.module.css";

/** The user's own face, which leads to their profile; a sign where there is none. */
export function ProfileButton() {
	const account = useValue(currentAccount);
	return (
		<button
			type="button"
			className={styles.button}
			aria-label={appStrings.profile}
			onClick={() => navigateToRoute("page_profile")}
		>
			{account?.isAnonymous === false ? (
				<OwnFace id={account.id} />
			) : (
				<Avatar photo={null} size={32} />
			)}
		</button>
	);
}

/**
 * A component of its own because `usePerson` is a hook: it can't be called in just one branch of
 * `ProfileButton`.
 */
function OwnFace({ id }: { id: string }) {
	return <Avatar photo={usePerson(id)?.photo} size={32} />;
}
