import { PreferenceStore } from "./preferenceStore.ts";

/** What the user chose: language, appearance and the like. */
export const userPreferences = new PreferenceStore("userPreferences");

/** What the app notes about its own runs. */
export const runtimeStore = new PreferenceStore("runtime");

/** Developers' switches. They never mix with the user's settings. */
export const debugSettings = new PreferenceStore("debugSettings");
