import { type ReactNode, useState } from "react";
import type { PhotoEdit } from "../../../../../engine/photo/photoEdit.ts";
import type { JobRoute } from "../../../../../protocol/jobs.ts";
import { PriceButton } from "../../../../jobs/PriceButton.tsx";
import { appStrings } from "../../../../l10n/appStrings.ts";
import { ValueNotifier } from "../../../../platform/notifier.ts";
import { Button } from "../../../../ui/components/Button.tsx";
import { SliderRow } from "../../../../ui/components/SliderRow.tsx";
import { iconLabelOf } from "../../../../ui/icons/iconLabels.ts";
import { useValue } from "../../../../ui/useNotifier.ts";
import { madeResults } from "../../serverJobs/madeResults.ts";
import { usePhotoSession } from "../../usePhotoSession.ts";
import styles from "./OneTapPanel.module.css";
import { useAsking } from "./useAsking.ts";

/** Mixes the photo as it was with what was made of it: from 0 to 1. */
type Blend = (share: number) => PhotoEdit;

interface OneTapPanelProps {
	route: JobRoute;
	/** Whom of several people in the photo it is for. */
	whom?: string;
	/** What the user gets, in a few words. */
	hint?: string;
	/** What the user has got, where the photo doesn't show it at first sight. */
	result?: ReactNode;
	/** What else the user may do about it, before and after. */
	beside?: ReactNode;
	/** Does the work; nothing when there is no result, which the user has been told. */
	make: () => Promise<Blend | undefined>;
}

const shares = { min: 0, max: 100, neutral: 100, unit: "%" } as const;

/** Does one thing to the whole photo; then a slider says how much of it stays. */
export function OneTapPanel({
	route,
	whom = "",
	hint,
	result,
	beside,
	make,
}: OneTapPanelProps) {
	const session = usePhotoSession();
	const [blend, setBlend] = useState<Blend>();
	const [share] = useState(() => new ValueNotifier(100));
	const tool = useValue(session.toolbox.open);
	// Who has left it with nothing of it to be seen has paid for it all the same.
	const results = madeResults<Blend>(session, route, whom);
	const known = results.get("");
	const begin = async () => {
		const made = known ?? (await make());
		if (!made) return;
		results.set("", made);
		setBlend(() => made);
		session.tryEdit(made(1));
	};
	const { isAsking, ask } = useAsking(blend ? undefined : begin);
	const label = tool ? iconLabelOf(tool.icon) : "";
	if (!blend)
		return (
			<div className={styles.start}>
				{hint && <p>{hint}</p>}
				{known ? (
					<Button onClick={ask}>{label}</Button>
				) : (
					<PriceButton
						label={label}
						route={route}
						disabled={isAsking}
						onClick={ask}
					/>
				)}
				{beside && <div className={styles.beside}>{beside}</div>}
			</div>
		);
	const mix = (to: number) => {
		share.value = to;
		session.tryEdit(to > 0 ? blend(to / 100) : undefined);
	};
	const slider = (
		<SliderRow
			label={appStrings.intensity}
			range={shares}
			value={share}
			onInput={mix}
			onChange={mix}
		/>
	);
	return result || beside ? (
		<div className={styles.made}>
			{result}
			{slider}
			{beside && <div className={styles.beside}>{beside}</div>}
		</div>
	) : (
		slider
	);
}
