import type { MailedLink } from "../../protocol/mailedLinks.ts";
import { appStrings } from "../l10n/appStrings.ts";
import { showScreen } from "../ui/overlay/dialogs.ts";
import { useLayer } from "../ui/overlay/useLayer.ts";
import styles from "./AccountPage.module.css";
import { AccountPage, MainButton } from "./AccountPage.tsx";
import { MailBadge, SuccessBadge } from "./badges.tsx";
import { inPairs } from "./CodeForm.tsx";

/** True when the user wants to use the account that a link is about. */
export async function confirmAccount(link: MailedLink): Promise<boolean> {
	return (await showScreen<boolean>(<ConfirmPage {...link} />)) ?? false;
}

function ConfirmPage({ email }: MailedLink) {
	const { close } = useLayer<boolean>();
	return (
		<AccountPage onClose={() => close(false)}>
			<MailBadge />
			<h1>{appStrings.signIn}</h1>
			<p>{appStrings.signInAs({ email })}</p>
			<MainButton onClick={() => close(true)}>
				{appStrings.continueLabel}
			</MainButton>
		</AccountPage>
	);
}

/** For who opened a link elsewhere than where it was asked for: what to type there. */
export function showCode(link: MailedLink): void {
	void showScreen(<CodePage {...link} />);
}

function CodePage({ email, code = "" }: MailedLink) {
	const { close } = useLayer();
	return (
		<AccountPage onClose={() => close()}>
			<MailBadge />
			<h1>{appStrings.yourCode}</h1>
			<p>{appStrings.typeCodeWhereAsked({ email })}</p>
			<output className={styles.code}>{inPairs(code)}</output>
			<p>{appStrings.tellNobodyCode}</p>
		</AccountPage>
	);
}

/** What the user has signed in for goes on in another tab, which no page can bring to the front. */
export function sendBack(): void {
	void showScreen(<BackPage />);
}

function BackPage() {
	const { close } = useLayer();
	return (
		<AccountPage onClose={() => close()}>
			<SuccessBadge />
			<h1>{appStrings.signedIn}</h1>
			<p>{appStrings.goesOnWhereYouBegan}</p>
		</AccountPage>
	);
}
