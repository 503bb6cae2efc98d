import { appStrings } from "../l10n/appStrings.ts";

export const welcomeBack = (name?: string): string =>
	name ? appStrings.welcomeBackName({ name }) : appStrings.welcomeBack;
