/** A light tick under the finger, on phones that give web apps one. */
export function hapticLightImpact(): void {
	navigator.vibrate?.(8);
}

/** One that is felt more clearly. */
export function hapticMediumImpact(): void {
	navigator.vibrate?.(16);
}
