import { openSignInSheet } from "../account/signIn.tsx";
import {
	currentAccount,
	isSignedIn,
	seemsSignedIn,
} from "../backend/account/account.ts";
import { remoteConfigBool } from "../backend/remoteConfig/remoteConfig.ts";
import { appStrings } from "../l10n/appStrings.ts";
import { Avatar } from "../people/Avatar.tsx";
import { usePerson } from "../people/person.ts";
import { userPreferences } from "../platform/preferences/stores.ts";
import { IconButton } from "../ui/components/IconButton.tsx";
import { navigateToRoute } from "../ui/routes/routes.tsx";
import { useNotifier, useValue } from "../ui/useNotifier.ts";
import styles from "./HomeBar.module.css";

/** The way to sign in; whoever has sees their own picture, which leads to their account. */
export function AccountButton() {
	const account = useValue(currentAccount);
	useNotifier(userPreferences);
	if (account && isSignedIn()) return <OwnPicture id={account.id} />;
	if (seemsSignedIn()) return <WayToAccount />;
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
	return <WayToAccount photo={person?.photo} name={person?.name} />;
}

interface WayToAccountProps {
	photo?: string | null;
	/** Stands beside the picture where there is room. */
	name?: string;
}

function WayToAccount({ photo, name }: WayToAccountProps) {
	return (
		<button
			type="button"
			className={styles.account}
			aria-label={appStrings.account}
			onClick={() => navigateToRoute("page_settings")}
		>
			<Avatar photo={photo} size={30} />
			<bdi className={styles.wideOnly}>{name || appStrings.account}</bdi>
		</button>
	);
}
