import { appStrings } from "../../../../l10n/appStrings.ts";
import { askForPhoto } from "../../serverJobs/askForPhoto.ts";
import { withStrength } from "../../serverJobs/resultEdit.ts";
import type { PhotoTool } from "../../session/photoSession.ts";
import { usePhotoSession } from "../../usePhotoSession.ts";
import { OneTapPanel } from "./OneTapPanel.tsx";

const route = "/image/colorize";

/** Gives a black-and-white photo its colours. */
export const colorize: PhotoTool = {
	name: "colorize",
	icon: "colorize",
	remoteFlag: "is_colorize",
	route,
	Panel: ColorizePanel,
};

function ColorizePanel() {
	const session = usePhotoSession();
	return (
		<OneTapPanel
			route={route}
			hint={appStrings.colorizeHint}
			make={async () => {
				const edit = await askForPhoto(session, {
					feature: "colorize",
					route,
					options: {},
					repaint: { onlyColors: true },
				});
				return edit && ((share) => withStrength(edit, share));
			}}
		/>
	);
}
