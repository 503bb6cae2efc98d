import { appStrings } from "../l10n/appStrings.ts";

/** Whether mail can go there, as far as the text tells. */
export function isEmailAddress(text: string): boolean {
	return /^[^\s@]+@[^\s@.]+(\.[^\s@.]+)+$/.test(text.trim());
}

/** What is wrong with an address; nothing while there is none. */
export function validateEmail(text: string): string | undefined {
	return !text || isEmailAddress(text) ? undefined : appStrings.invalidEmail;
}

export const shortestPassword = 8;
const special = /[!@#$%^&*(),.?":{};|<>\\/_-]/;

/** What is wrong with a password; a new one has to be stronger. */
export function validatePassword(
	text: string,
	strict = true,
): string | undefined {
	if (!text) return undefined;
	if (text.length < shortestPassword) return appStrings.passwordTooShort;
	const isStrong = [/[A-Z]/, /[a-z]/, special].every((kind) => kind.test(text));
	return strict && !isStrong ? appStrings.passwordRules : undefined;
}

export function validateName(text: string): string | undefined {
	return text && text.length < 3 ? appStrings.nameTooShort : undefined;
}
