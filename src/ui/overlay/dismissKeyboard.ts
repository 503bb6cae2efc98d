/** Takes the focus from a text field, which closes the phone's keyboard. */
export function dismissKeyboard(): void {
	const field = document.activeElement;
	if (!(field instanceof HTMLElement)) return;
	if (field.matches("input, textarea, [contenteditable]")) field.blur();
}
