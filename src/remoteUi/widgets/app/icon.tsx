/*
 * Draws one of the app's icons by the name a document uses, which may differ from the drawing's
 * own.
 */
import type { IconName } from "../../../ui/icons/drawings.ts";
import { Icon } from "../../../ui/icons/Icon.tsx";
import type { WidgetBuilder } from "../../runtime/RemoteWidget.tsx";
import { colorOf } from "../colorOf.ts";

/** What documents call them. */
const icons = new Map<string, IconName>([
	["sparkles", "sparkles"],
	["shield-check", "shield"],
	["smartphone", "phone"],
	["lock", "lock"],
	["hand", "hand"],
	["crown", "crown"],
	["scan-search", "focus"],
	["check", "check"],
	["bell", "bell"],
	["download-cloud", "cloudDownload"],
	["hd", "highQuality"],
]);

export const appIcon: WidgetBuilder = (given) => {
	// The label falls back to this name, not to the drawing's: an unknown "star" draws "help" but
	// is still labelled "star".
	const name = given.text("name") ?? "";
	return (
		<Icon
			name={icons.get(name) ?? "help"}
			size={given.number("size") ?? 22}
			color={colorOf(given, "color")}
			label={given.text("label") ?? name}
		/>
	);
};
