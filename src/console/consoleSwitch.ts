import { ValueNotifier } from "../platform/notifier.ts";
import { debugSettings } from "../platform/preferences/stores.ts";

const key = "loggingEnabled";

/** Whether the console can be reached on this device. */
export const isConsoleOn = new ValueNotifier(false);

/** Takes over what is stored, also by another tab. */
export function readConsoleSwitch(): void {
	isConsoleOn.value = debugSettings.getBoolPreference(key);
}

debugSettings.listen(readConsoleSwitch);

export function switchConsole(on = !isConsoleOn.value): Promise<void> {
	isConsoleOn.value = on;
	return debugSettings.setBoolPreference(key, on);
}
