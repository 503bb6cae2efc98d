import { openSignInSheet } from "../account/SignUpPromptSheet.tsx";
import { currentAccount, isSignedIn } from "../backend/account/account.ts";
import { remoteConfigBool } from "../backend/remoteConfig/remoteConfig.ts";
import { appStrings } from "../l10n/appStrings.ts";
import { Avatar } from "../people/Avatar.tsx";
import { usePerson } from "../people/person.ts";
import { IconButton } from "../ui/components/IconButton.tsx";
import { navigateToRoute } from "../ui/routes/routes.tsx";
import { useValue } from "../ui/useNotifier.ts";
import styles from "./HomeBar.module.css";

/** The way to sign in; whoever has sees their own picture, which leads to their account. */
export function AccountButton() {
	const account = useValue(currentAccount);
	if (account && isSignedIn()) return <OwnPicture id={account.id} />;
	if (!remoteConfigBool("is_signin_active")) return null;
	return (
		<IconButton
			icon="person"
			label={appStrings.account}
			onClick={() => void openSignInSheet()}
		/>
	);
}

function OwnPicture({ id }: { id: string }) {
	const person = usePerson(id);
	return (
		<button
			type="button"
			className={styles.account}
			aria-label={appStrings.account}
			onClick={() => navigateToRoute("page_settings")}
		>
			<Avatar photo={person?.photo} size={30} />
		</button>
	);
}
