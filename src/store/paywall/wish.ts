import { runtimeStore } from "../../platform/preferences/stores.ts";
import type { Placement } from "./showPaywall.tsx";

/** What a guest was about to buy when they had to sign in first. */
interface Wish {
	placement: Placement;
	source: string;
	/** Its id. */
	product: string;
}

const key = "wishedProduct";

/** Another service may take the tab for the sign-in, or the phone close the app behind the user's mails. */
export const noteWish = (wish: Wish) =>
	runtimeStore.setMapPreference(key, { ...wish });

export const forgetWish = () => runtimeStore.removePreference(key);

export const notedWish = () =>
	runtimeStore.getMapPreference(key) as Wish | undefined;
