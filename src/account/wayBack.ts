import { runtimeStore } from "../platform/preferences/stores.ts";
import { layers, type SavedScreen } from "../ui/overlay/layerStack.ts";
import { reopenScreens } from "../ui/routes/routes.tsx";

const key = "screensBeforeSignIn";

/** Keeps in mind where the user is while another service has their tab. */
export function noteWayBack(): Promise<void> {
	return runtimeStore.setMapPreference(key, { screens: layers.reopenable });
}

/** Brings the user back to where they were. */
export async function goWayBack(): Promise<void> {
	const { screens } = runtimeStore.getMapPreference(key) ?? {};
	await runtimeStore.removePreference(key);
	if (Array.isArray(screens)) await reopenScreens(screens as SavedScreen[]);
}

let whenBack: (() => unknown) | undefined;

/** Does what a page was for that the user had to leave for signing in. */
export function afterSigningIn(goOn: () => unknown): void {
	whenBack = goOn;
}

/** Nobody who asked the user to sign in is left in this tab. */
export const goOnSignedIn = () => whenBack?.();
