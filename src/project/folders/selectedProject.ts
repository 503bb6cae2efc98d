import { PreferenceStore } from "../../platform/preferences/preferenceStore.ts";

const store = new PreferenceStore("project");
const key = "selectedProjectPath";

/** Remembers the project that a screen is about to show, also over a reload. */
export function saveSelectedProjectPath(projectFolder: string): Promise<void> {
	return store.setStringPreference(key, projectFolder);
}

export function loadSelectedProjectPath(): string | undefined {
	return store.getStringPreference(key);
}
