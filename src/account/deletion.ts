import { addressOfAccount, deleteAccount } from "../backend/account/account.ts";
import { appLocale } from "../l10n/appLocale.ts";
import { appStrings } from "../l10n/appStrings.ts";
import { languageTag } from "../l10n/locales.ts";
import { runtimeStore } from "../platform/preferences/stores.ts";
import { layers } from "../ui/overlay/layerStack.ts";
import { showTwoActionDialog } from "../ui/overlay/questions.tsx";
import { showSuccessToast } from "../ui/overlay/toasts.ts";
import { processUi } from "../ui/process/processUi.ts";

/** What has its price and ends with the account, in words. */
export type PaidThings = () => Promise<string[]>;

/** Whose account is being deleted; it stays when another service takes the tab for signing in again. */
const wishKey = "accountToDelete";
const longestWishMs = 3_600_000;

/** Deletes the account once the user agrees. The app goes on from home then. */
export async function askToDeleteAccount(
	paidThings: PaidThings,
): Promise<void> {
	const things = await processUi(paidThings);
	if (!things) return;
	const agreed = await showTwoActionDialog({
		title: appStrings.deleteAccount,
		message: [
			appStrings.deleteAccountTakes,
			things.length && appStrings.alsoLost({ things: inWords(things) }),
			appStrings.deleteAccountQuestion,
		]
			.filter(Boolean)
			.join(" "),
		confirmLabel: appStrings.deleteAccount,
		danger: true,
	});
	if (!agreed) return;
	const address = addressOfAccount();
	await runtimeStore.setMapPreference(wishKey, { address, since: Date.now() });
	const remove = async () => {
		await deleteAccount();
		layers.closeToFirst();
		void showSuccessToast(appStrings.accountDeleted);
	};
	await processUi(remove, {
		// Who has signed in long ago proves first who they are; it may be somebody else.
		onError: async (passed) => {
			if (passed && addressOfAccount() === address) await processUi(remove);
		},
	});
	await runtimeStore.removePreference(wishKey);
}

/** Asks once more whoever had to leave the app for signing in again. */
export async function goOnDeleting(paidThings: PaidThings): Promise<void> {
	const wish = runtimeStore.getMapPreference(wishKey);
	if (!wish) return;
	await runtimeStore.removePreference(wishKey);
	const isFresh = Date.now() - Number(wish.since) < longestWishMs;
	if (isFresh && wish.address === addressOfAccount())
		await askToDeleteAccount(paidThings);
}

const inWords = (things: readonly string[]) =>
	new Intl.ListFormat(languageTag(appLocale.value)).format(things);
