/** Whoever goes on with a text begins at its end; browsers begin at its start. */
export function caretToEnd(field: HTMLElement | null): void {
	if (field instanceof HTMLTextAreaElement)
		field.setSelectionRange(field.value.length, field.value.length);
}
