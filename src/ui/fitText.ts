/** Safari 26.0 doesn't know the style by which fields grow with their text. */
const growsByItself = globalThis.CSS?.supports("field-sizing: content") ?? true;

/** Gives a field of several lines the height of its text, where the browser doesn't. */
export function fitText(field: HTMLElement | null): void {
	if (growsByItself || !field) return;
	field.style.blockSize = "auto";
	const borders = field.offsetHeight - field.clientHeight;
	field.style.blockSize = `${field.scrollHeight + borders}px`;
}
