/*
 * Shows the profile of the person in `uid`, or of the signed-in user without one. The account and
 * `uid` together decide between a full profile, a header still waiting for its person, and an
 * invitation to sign in above a guest's lists. Only somebody else's profile can be reported, and
 * only the user's own can be edited.
 */
import { openSignInSheet } from "../../account/signIn.tsx";
import {
	currentAccount,
	seemsSignedIn,
} from "../../backend/account/account.ts";
import { appStrings } from "../../l10n/appStrings.ts";
import { editProfile } from "../../people/EditProfile.tsx";
import { usePerson } from "../../people/person.ts";
import { reportToOperator } from "../../people/reports.tsx";
import { Button } from "../../ui/components/Button.tsx";
import { EmptyState } from "../../ui/components/EmptyState.tsx";
import { IconButton } from "../../ui/components/IconButton.tsx";
import { AppScreenScaffold } from "../../ui/screen/AppScreenScaffold.tsx";
import { TopBar } from "../../ui/screen/TopBar.tsx";
import { useLogScreen } from "../../ui/screen/useLogScreen.ts";
import { useValue } from "../../ui/useNotifier.ts";
import { OwnTemplates } from "./OwnTemplates.tsx";
import { ProfileHeader } from "./ProfileHeader.tsx";
import styles from "./ProfileScreen.module.css";
import { TemplatesOf } from "./TemplatesOf.tsx";

/** Somebody and their templates; without an id the user's own. */
export default function ProfileScreen({ uid }: { uid?: string }) {
	const account = useValue(currentAccount);
	// An anonymous account counts as none here, so guests don't get a profile of their own.
	const own = account?.isAnonymous === false ? account.id : undefined;
	const shown = uid ?? own;
	useLogScreen("prof_init");
	// With nobody to show, `seemsSignedIn()` picks between the waiting header and the invitation.
	// The `key` starts `Profile` anew for another person, which matters because `TemplatesOf`
	// picks its list only once, when it is mounted.
	return (
		<AppScreenScaffold
			bar={
				<TopBar title={appStrings.profile}>
					{shown && shown !== own && (
						<IconButton
							icon="report"
							label={appStrings.report}
							onClick={() => reportToOperator({ uid: shown })}
						/>
					)}
				</TopBar>
			}
		>
			{shown ? (
				<Profile key={shown} uid={shown} isOwn={shown === own} />
			) : seemsSignedIn() ? (
				<div className={styles.page}>
					<ProfileHeader person={undefined} />
					<OwnTemplates />
				</div>
			) : (
				<div className={styles.page}>
					<EmptyState
						icon="profile"
						title={appStrings.signInToSeeProfile}
						action={
							<Button onClick={() => openSignInSheet()}>
								{appStrings.signIn}
							</Button>
						}
					/>
					<OwnTemplates isGuest />
				</div>
			)}
		</AppScreenScaffold>
	);
}

function Profile({ uid, isOwn }: { uid: string; isOwn: boolean }) {
	const person = usePerson(uid);
	// Only a suggestion for the edit form, used where the person has no name yet; the header
	// doesn't show it.
	const ownName = useValue(currentAccount)?.name ?? "";
	// Editing needs the loaded person as its starting point, so the button is disabled until there
	// is one.
	return (
		<div className={styles.page}>
			<ProfileHeader person={person}>
				{isOwn && (
					<Button
						kind="tonal"
						tone="neutral"
						icon="edit"
						disabled={!person}
						onClick={() =>
							person &&
							// Nobody sees the account's name until the user wants that.
							editProfile({ ...person, name: person.name || ownName })
						}
					>
						{appStrings.editProfile}
					</Button>
				)}
			</ProfileHeader>
			{isOwn ? (
				<OwnTemplates />
			) : (
				<TemplatesOf
					list={`by ${uid}`}
					source="profile_other"
					empty={appStrings.noTemplatesFound}
				/>
			)}
		</div>
	);
}
