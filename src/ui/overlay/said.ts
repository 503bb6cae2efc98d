import { ValueNotifier } from "../../platform/notifier.ts";

/** What was said last; each time is a new one. */
export const said = new ValueNotifier<{ text: string } | undefined>(undefined);

/** Tells those who hear the screen of something that others see happen. */
export function say(text: string): void {
	said.value = { text };
}

/** The same for what is only worth telling once it has lasted a while; `cancel` says whether it was told. */
export function sayIfLong(text: string): { cancel: () => boolean } {
	let isSaid = false;
	const timer = setTimeout(() => {
		isSaid = true;
		say(text);
	}, 1000);
	return {
		cancel: () => {
			clearTimeout(timer);
			return isSaid;
		},
	};
}
