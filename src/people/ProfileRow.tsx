import type { Person } from "../../protocol/people.ts";
import { currentAccount, seemsSignedIn } from "../backend/account/account.ts";
import { appStrings } from "../l10n/appStrings.ts";
import { ListRow } from "../ui/components/ListRow.tsx";
import { navigateToRoute } from "../ui/routes/routes.tsx";
import { useValue } from "../ui/useNotifier.ts";
import { Avatar } from "./Avatar.tsx";
import { usePerson } from "./person.ts";

/** The settings' way to what others see of the user; nothing for guests. */
export function ProfileRow() {
	const account = useValue(currentAccount);
	if (account?.isAnonymous === false) return <OwnRow id={account.id} />;
	return seemsSignedIn() ? <Row person={undefined} /> : null;
}

const OwnRow = ({ id }: { id: string }) => <Row person={usePerson(id)} />;

/** Nobody, as long as the server has not said who they are. */
const Row = ({ person }: { person: Person | null | undefined }) => (
	<ListRow
		icon="profile"
		title={appStrings.profile}
		subtitle={person?.name && <bdi>{person.name}</bdi>}
		trailing={<Avatar photo={person?.photo} size={32} />}
		leads
		onClick={() => navigateToRoute("page_profile")}
	/>
);
