import { useEffect, useEffectEvent } from "react";
import { runtimeStore } from "../platform/preferences/stores.ts";
import { layers, type SavedScreen } from "../ui/overlay/layerStack.ts";
import { useLayer } from "../ui/overlay/useLayer.ts";
import { reopenScreens } from "../ui/routes/routes.tsx";

const key = "screensBeforeSignIn";

type Belongings = () => Promise<object>;
const belongings = new WeakMap<SavedScreen, Belongings>();

/**
 * What the user has brought to a screen: arguments with which it opens again as they left it, when
 * another service has had their tab. `pack` is asked for them then.
 */
export function useBelongings(pack: Belongings): void {
	const { saved } = useLayer().options;
	const packed = useEffectEvent(pack);
	useEffect(() => {
		if (saved) belongings.set(saved, () => packed());
	}, [saved]);
}

/** Keeps in mind where the user is while another service has their tab. */
export async function noteWayBack(): Promise<void> {
	const screens = await Promise.all(
		layers.reopenable.map(async (screen) => ({
			...screen,
			args: { ...screen.args, ...(await belongings.get(screen)?.()) },
		})),
	);
	// Who goes back instead of signing in brings no answer of the service's.
	await layers.noteForReturn(screens);
	await runtimeStore.setMapPreference(key, { screens, leftAt: Date.now() });
}

const longestAwayMs = 3600_000;

/**
 * An installed app begins anew when it was ended on another service's page, where browsers bring
 * their tabs back: the user goes on where they were.
 */
export async function goOnAfterEnd(): Promise<void> {
	const { leftAt } = runtimeStore.getMapPreference(key) ?? {};
	const isInstalled = matchMedia("(display-mode: standalone)").matches;
	if (!leftAt || !isInstalled) return;
	const isRecent = Math.abs(Date.now() - Number(leftAt)) < longestAwayMs;
	// Whoever came back without signing in has their screens already.
	if (isRecent && !layers.open.length) await goWayBack();
	else await runtimeStore.removePreference(key);
}

/** Brings the user back to where they were. */
export async function goWayBack(): Promise<void> {
	const { screens } = runtimeStore.getMapPreference(key) ?? {};
	await runtimeStore.removePreference(key);
	if (Array.isArray(screens)) await reopenScreens(screens as SavedScreen[]);
}

const whenBack = new Set<() => unknown>();

/** Does what a page was for that the user had to leave for signing in; returns what ends that. */
export function afterSigningIn(goOn: () => unknown): () => void {
	whenBack.add(goOn);
	return () => whenBack.delete(goOn);
}

/** Nobody who asked the user to sign in is left in this tab. */
export async function goOnSignedIn(): Promise<void> {
	for (const goOn of whenBack) await goOn();
}
