/** Lets the user choose files; call it straight from a tap. Nothing when they chose none. */
export function pickMedia(accept = "video/*,image/*"): Promise<File[]> {
	const input = document.createElement("input");
	input.type = "file";
	input.accept = accept;
	return new Promise((chosen) => {
		input.onchange = () => chosen([...(input.files ?? [])]);
		input.oncancel = () => chosen([]);
		input.click();
	});
}
