import { currentAccount } from "../backend/account/account.ts";
import { appStrings } from "../l10n/appStrings.ts";
import { ListRow } from "../ui/components/ListRow.tsx";
import { navigateToRoute } from "../ui/routes/routes.tsx";
import { useValue } from "../ui/useNotifier.ts";
import { Avatar } from "./Avatar.tsx";
import { usePerson } from "./person.ts";

/** The settings' way to what others see of the user; nothing for guests. */
export function ProfileRow() {
	const account = useValue(currentAccount);
	return account?.isAnonymous === false ? <OwnRow id={account.id} /> : null;
}

function OwnRow({ id }: { id: string }) {
	const person = usePerson(id);
	return (
		<ListRow
			icon="profile"
			title={appStrings.profile}
			subtitle={person?.name && <bdi>{person.name}</bdi>}
			trailing={<Avatar photo={person?.photo} size={32} />}
			leads
			onClick={() => navigateToRoute("page_profile")}
		/>
	);
}
