import { browserHeader } from "../../../protocol/mailedLinks.ts";
import { appLanguage } from "../../l10n/appLocale.ts";
import { appStrings } from "../../l10n/appStrings.ts";
import { logWarning } from "../../platform/log/appLog.ts";
import { userPreferences } from "../../platform/preferences/stores.ts";
import { askServer } from "../askServer.ts";
import { AccountError, LoginRequiredError } from "./accountErrors.ts";

const secretKey = "browserSecret";
let secret: Promise<string> | undefined;

/** Only whoever knows it can use the links and codes that this browser had mailed. */
function browserSecret(): Promise<string> {
	secret ??= userPreferences
		// Whichever tab comes first makes it.
		.updateMapPreference(secretKey, ({ text = crypto.randomUUID() }) => ({
			text,
		}))
		.catch((error) => logWarning("The browser's secret isn't stored", error))
		.then(() => {
			const { text } = userPreferences.getMapPreference(secretKey) ?? {};
			return typeof text === "string" ? text : crypto.randomUUID();
		});
	return secret;
}

/** Asks the part of the server that keeps the accounts. */
export async function askAccounts(
	path: string,
	data?: object,
): Promise<unknown> {
	const response = await askServer(`/api/auth/${path}`, data, {
		[browserHeader]: await browserSecret(),
		// Mails speak it, too.
		"accept-language": appLanguage(),
	});
	// Some failures lead to a page with the reason in its address.
	const reason = new URL(response.url, location.href).searchParams.get("error");
	if (reason) throw new AccountError(reason);
	const isJson = response.headers.get("content-type")?.includes("json");
	const answer = isJson ? await response.json() : undefined;
	if (response.ok && isJson) return answer;
	if (response.status === 429) throw new AccountError("TOO_MANY_REQUESTS");
	if (answer?.code === "UNAUTHORIZED") throw new LoginRequiredError();
	// Who has signed in long ago proves once more who they are.
	if (answer?.code === "SESSION_EXPIRED")
		throw new LoginRequiredError(appStrings.recentLoginRequired);
	throw new AccountError(isJson ? (answer?.code ?? "") : "UNAVAILABLE");
}
