import type { ComponentProps } from "react";
import type { Feature } from "../../../../project/feature.ts";
import { askForPhoto } from "../../serverJobs/askForPhoto.ts";
import { withStrength } from "../../serverJobs/resultEdit.ts";
import { usePhotoSession } from "../../usePhotoSession.ts";
import { OneTapPanel } from "./OneTapPanel.tsx";

interface WholePhotoPanelProps {
	/** The open tool. */
	feature: Feature;
	/** What the server does to the photo, without being told anything else. */
	route: "/image/restoreOld" | "/image/colorize";
	hint?: string;
	beside?: ComponentProps<typeof OneTapPanel>["beside"];
	/** For a model that paints anew, of which only the colours are wanted. */
	onlyColors?: boolean;
}

/** The panel of a tool that has the server work on the whole photo. */
export function WholePhotoPanel({
	feature,
	route,
	hint,
	beside,
	onlyColors,
}: WholePhotoPanelProps) {
	const session = usePhotoSession();
	return (
		<OneTapPanel
			route={route}
			hint={hint}
			beside={beside}
			make={async () => {
				const edit = await askForPhoto(session, {
					feature,
					route,
					options: {},
					repaint: onlyColors ? { onlyColors } : undefined,
				});
				return edit && ((share) => withStrength(edit, share));
			}}
		/>
	);
}
