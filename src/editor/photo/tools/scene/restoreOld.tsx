import { appStrings } from "../../../../l10n/appStrings.ts";
import { Button } from "../../../../ui/components/Button.tsx";
import type { PhotoTool } from "../../session/photoSession.ts";
import { usePhotoSession } from "../../usePhotoSession.ts";
import { WholePhotoPanel } from "../ai/WholePhotoPanel.tsx";
import { eraser } from "../eraser/eraser.tsx";

const route = "/image/restoreOld";

/** Mends the scan of an old print. */
export const restoreOld: PhotoTool = {
	name: "restoreOld",
	icon: "restore",
	remoteFlag: "is_restore_old",
	route,
	Panel: RestorePanel,
};

function RestorePanel() {
	const { toolbox } = usePhotoSession();
	return (
		<WholePhotoPanel
			feature="restoreOld"
			route={route}
			hint={appStrings.restoreHint}
			beside={
				<>
					<p>{appStrings.scratchesStay}</p>
					<Button kind="tonal" onClick={() => toolbox.toggle(eraser)}>
						{appStrings.paintOver}
					</Button>
				</>
			}
		/>
	);
}
