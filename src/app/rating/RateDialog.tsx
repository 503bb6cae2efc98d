import { useState } from "react";
import { appName } from "../../l10n/appName.ts";
import { appStrings } from "../../l10n/appStrings.ts";
import { Button } from "../../ui/components/Button.tsx";
import { Icon } from "../../ui/icons/Icon.tsx";
import { DialogFrame } from "../../ui/overlay/DialogFrame.tsx";
import { useLayer } from "../../ui/overlay/useLayer.ts";
import { CommentCard } from "./CommentCard.tsx";
import styles from "./RateDialog.module.css";
import type { UserComment } from "./userComments.ts";

export const mostStars = 5;

/** So many stars, or another time. */
export type Rating = number | "later";

/** The user sees what they have picked before it closes. */
const seenMs = 350;

interface RateDialogProps {
	/** Without one, the question stands alone. */
	comment?: UserComment;
}

export function RateDialog({ comment }: RateDialogProps) {
	const { close } = useLayer<Rating>();
	const [picked, setPicked] = useState(0);
	const pick = (stars: number) => {
		if (!picked) setTimeout(() => close(stars), seenMs);
		setPicked(stars);
	};
	return (
		<DialogFrame width={380}>
			<div className={styles.rate}>
				{comment && <CommentCard {...comment} />}
				<h2>{appStrings.rateAppQuestion({ appName })}</h2>
				{!comment && <p>{appStrings.rateSheetBody}</p>}
				<div className={styles.stars}>
					{Array.from({ length: mostStars }, (_, at) => at + 1).map((step) => (
						<button
							key={step}
							type="button"
							aria-label={appStrings.stepCounter({ step, count: mostStars })}
							data-filled={step <= picked || undefined}
							onClick={() => pick(step)}
						>
							<Icon name="star" size={36} />
						</button>
					))}
				</div>
				<Button kind="plain" tone="neutral" wide onClick={() => close("later")}>
					{appStrings.later}
				</Button>
			</div>
		</DialogFrame>
	);
}
