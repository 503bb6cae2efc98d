import { useState } from "react";
import type { Cut } from "../../../../engine/photo/retouch/cut.ts";
import { appStrings } from "../../../l10n/appStrings.ts";
import { pickMedia } from "../../../media/gallery/pickMedia.ts";
import { ToolIconButton } from "../../../ui/components/ToolIconButton.tsx";
import { handleProcessUiError } from "../../../ui/process/processUi.ts";
import { ColorStrip } from "../../tools/ColorStrip.tsx";
import { SubjectTabs } from "../mask/SubjectTabs.tsx";
import { Subject } from "../mask/subject.ts";
import type { PhotoTool } from "../session/photoSession.ts";
import { usePhotoSession } from "../usePhotoSession.ts";
import { keepOtherPhoto } from "./keepOtherPhoto.ts";

/** Leaves the subject, with another background or none. */
export const cut: PhotoTool = {
	name: "cut",
	icon: "bgdImage2",
	paidAs: "cut",
	Panel: CutPanel,
};

function CutPanel() {
	const session = usePhotoSession();
	const [state] = useState(() => {
		const cut: Pick<Cut, "behind"> = {};
		const subject = new Subject(
			session,
			(mask) => ({ kind: "cut", mask, ...cut }),
			{ isSeenAlone: true },
		);
		return { cut, subject };
	});
	const [behind, setBehind] = useState<Cut["behind"]>();
	const choose = (behind: Cut["behind"]) => {
		state.cut.behind = behind;
		setBehind(behind);
		state.subject.show();
	};
	const choosePicture = async () => {
		const picked = await session.toolbox.whileOpen(pickMedia("image/*"));
		const picture = picked?.[0];
		if (!picture) return;
		const kept = await session.work(appStrings.background, () =>
			keepOtherPhoto(session, picture, "background"),
		);
		if (kept) choose({ path: kept.path });
	};
	return (
		<SubjectTabs
			subject={state.subject}
			title={appStrings.cutout}
			label={appStrings.background}
		>
			<ColorStrip
				label={appStrings.background}
				chosen={behind && "color" in behind ? behind.color : undefined}
				onChoose={(color) => choose({ color })}
			>
				<ToolIconButton
					icon="transparent"
					selected={!behind}
					onClick={() => choose(undefined)}
				/>
				<ToolIconButton
					icon="bgdImage"
					label={appStrings.photo}
					selected={behind && "path" in behind}
					onClick={() => choosePicture().catch(handleProcessUiError)}
				/>
			</ColorStrip>
		</SubjectTabs>
	);
}
