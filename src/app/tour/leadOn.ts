import { editPickedMedia } from "../../home/picker/editPickedMedia.ts";
import { editPickedPhoto } from "../../home/picker/editPickedPhoto.ts";
import { navigateToRoute } from "../../ui/routes/routes.tsx";

/** What somebody chose in a tour; nothing when they skipped it. */
export type Choice = { kind?: unknown } | undefined;

/** To what was chosen. Call it straight from a tap: the browser opens its chooser only then. */
export function leadOn(choice: Choice): void {
	if (!choice) return;
	if (choice.kind === "templates")
		void navigateToRoute("page_browse_templates");
	else void (choice.kind === "photo" ? editPickedPhoto() : editPickedMedia());
}
