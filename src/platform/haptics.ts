/** A light tick under the finger, on phones that give web apps one. */
export function hapticLightImpact(): void {
	navigator.vibrate?.(8);
}
