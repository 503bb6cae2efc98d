import type { SignInService } from "../../../protocol/remoteConfig.ts";
import { appStrings } from "../../l10n/appStrings.ts";
import { UserMessageError } from "../../ui/process/uiErrors.ts";

/** What the accounts on the server answer, and what the user reads of it. */
const messages = {
	INVALID_TOKEN: "invalidCode",
	OTHER_ADDRESS: "invalidCredential",
	INVALID_EMAIL: "invalidEmail",
	VALIDATION_ERROR: "invalidEmail",
	INVALID_EMAIL_OR_PASSWORD: "invalidCredential",
	EMAIL_NOT_VERIFIED: "checkSpamAndVerifyEmail",
	PASSWORD_TOO_SHORT: "passwordTooShort",
	PASSWORD_TOO_LONG: "weakPassword",
	USER_ALREADY_EXISTS: "emailAlreadyInUse",
	USER_ALREADY_EXISTS_USE_ANOTHER_EMAIL: "emailAlreadyInUse",
	USER_NOT_FOUND: "userNotFound",
	TOKEN_EXPIRED: "invalidCode",
	TOO_MANY_REQUESTS: "tooManyRequests",
	UNAVAILABLE: "authUnavailable",
} as const;

export class AccountError extends UserMessageError {
	override name = "AccountError";
	constructor(readonly code: string) {
		super(
			appStrings[
				Object.hasOwn(messages, code)
					? messages[code as keyof typeof messages]
					: "authFailed"
			],
		);
	}
}

/** The account that the user had signed in to asks for it again. */
export class LoginRequiredError extends UserMessageError {
	override name = "LoginRequiredError";
	constructor(message = appStrings.sessionExpired) {
		super(message);
	}
}

const serviceNames: Record<SignInService, string> = {
	google: "Google",
	facebook: "Facebook",
};

/** Another service brought the user back without signing them in. */
export class ServiceError extends UserMessageError {
	override name = "ServiceError";
	constructor(service: SignInService, code: string) {
		const provider = serviceNames[service];
		super(
			code === "account_not_linked"
				? appStrings.accountUsesOtherSignIn
				: appStrings.providerSignInFailed({ provider }),
		);
	}
}
