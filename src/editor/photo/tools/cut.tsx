import { useState } from "react";
import type { Cut } from "../../../../engine/photo/retouch/cut.ts";
import { appStrings } from "../../../l10n/appStrings.ts";
import { pickMedia } from "../../../media/gallery/pickMedia.ts";
import { ValueNotifier } from "../../../platform/notifier.ts";
import { SliderRow } from "../../../ui/components/SliderRow.tsx";
import { ToolIconButton } from "../../../ui/components/ToolIconButton.tsx";
import { handleProcessUiError } from "../../../ui/process/processUi.ts";
import type { ValueRange } from "../../../ui/valueRange.ts";
import { ColorStrip } from "../../tools/ColorStrip.tsx";
import { SubjectTabs } from "../mask/SubjectTabs.tsx";
import { Subject } from "../mask/subject.ts";
import type { PhotoTool } from "../session/photoSession.ts";
import { usePhotoSession } from "../usePhotoSession.ts";
import styles from "./cut.module.css";
import { keepOtherPhoto } from "./keepOtherPhoto.ts";

/** Leaves the subject, with another background or none. */
export const cut: PhotoTool = {
	name: "cut",
	icon: "bgdImage2",
	paidAs: "cut",
	Panel: CutPanel,
};

/** How much of a background's colour is there. */
const strengths: ValueRange = { min: 0, max: 100, neutral: 100 };

function CutPanel() {
	const session = usePhotoSession();
	const [state] = useState(() => {
		const cut: Pick<Cut, "behind"> = {};
		const strength = new ValueNotifier(strengths.neutral);
		const subject = new Subject(
			session,
			(mask) => {
				const { behind } = cut;
				const seen =
					behind && "color" in behind
						? { color: withOpacity(behind.color, strength.value) }
						: behind;
				return { kind: "cut", mask, behind: seen };
			},
			{ isSeenAlone: true },
		);
		return { cut, strength, subject };
	});
	const [behind, setBehind] = useState<Cut["behind"]>();
	const choose = (behind: Cut["behind"]) => {
		state.cut.behind = behind;
		setBehind(behind);
		state.subject.show();
	};
	const setStrength = (to: number) => {
		state.strength.value = to;
		state.subject.show();
	};
	const color = behind && "color" in behind ? behind.color : undefined;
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
			<div className={styles.strength}>
				<SliderRow
					label={appStrings.intensity}
					range={strengths}
					value={state.strength}
					disabled={!color}
					onInput={setStrength}
					onChange={setStrength}
				/>
			</div>
			<ColorStrip
				label={appStrings.background}
				chosen={color}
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

function withOpacity(color: string, percent: number): string {
	const alpha = Math.round(percent * 2.55).toString(16);
	return color + alpha.padStart(2, "0");
}
