import { ensureSignedIn, isSignedIn } from "../backend/account/account.ts";
import { appStrings } from "../l10n/appStrings.ts";
import { showTwoActionDialog } from "../ui/overlay/questions.tsx";
import { showErrorToast } from "../ui/overlay/toasts.ts";
import { welcomeGift } from "./accountFlow.ts";
import { balanceOf, readCredit } from "./credit.ts";
import { openSignInSheet } from "./SignUpPromptSheet.tsx";

/** Tells the price of something and asks; false when the user does not want it or can't pay. */
export async function agreeToPrice(price: number): Promise<boolean> {
	if (!welcomeGift()) return true;
	await ensureSignedIn();
	const credits = balanceOf(await readCredit());
	const { useCredits: question } = appStrings;
	if (credits >= price)
		return showTwoActionDialog({
			title: question({ count: price }),
			message: appStrings.creditBalance({ credits }),
			confirmLabel: appStrings.continueLabel,
		});
	if (isSignedIn()) {
		void showErrorToast(appStrings.notEnoughCredits({ credits }));
		return false;
	}
	const hasAccount = await openSignInSheet({ mode: "signUpFreeCredits" });
	return hasAccount && agreeToPrice(price);
}
