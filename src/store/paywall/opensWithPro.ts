import { isWithoutConnection } from "../../backend/storage/uploadFile.ts";
import { hasPremium } from "../plan/premium.ts";
import { showPaywall } from "./showPaywall.tsx";

/**
 * Whether the user would have to get Pro first. What the device does by itself is never
 * shut because the server can't be reached.
 */
export const needsPro = () => !hasPremium() && navigator.onLine;

/**
 * Whether something that Pro opens is open, after the plans were shown to who has none.
 */
export async function opensWithPro(source: string): Promise<boolean> {
	if (!needsPro()) return true;
	try {
		const { premium } = await showPaywall("plc_subscribe", source);
		return premium;
	} catch (error) {
		if (isWithoutConnection(error)) return true;
		throw error;
	}
}
