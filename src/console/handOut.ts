import { showSuccessToast } from "../ui/overlay/toasts.ts";
import { processUi } from "../ui/process/processUi.ts";

export function copyText(text: string): void {
	void processUi(async () => {
		await navigator.clipboard.writeText(text);
		void showSuccessToast("Copied to clipboard");
	});
}

/** By the phone's share sheet, or as a download where there is none. Call it straight from a tap. */
export function shareText(name: string, text: string): void {
	const file = new File([text], name, { type: "text/plain" });
	void processUi(async () => {
		if (navigator.canShare?.({ files: [file] }))
			return navigator.share({ files: [file] });
		const link = document.createElement("a");
		link.href = URL.createObjectURL(file);
		link.download = name;
		link.click();
		setTimeout(() => URL.revokeObjectURL(link.href), 60_000);
	});
}
