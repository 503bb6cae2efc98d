/*
 * Asks the end time twice a second how much is left, as it notifies nobody of changes.
 */
import { useEffect, useState } from "react";
import { appStrings } from "../l10n/appStrings.ts";
import { formatMinutesSeconds } from "../ui/formatMinutesSeconds.ts";
import type { ExportEndTime } from "./exportEndTime.ts";

/** Counts down to the expected end; says what matters while that is unknown. */
export function TimeLeft({ endTime }: { endTime: ExportEndTime }) {
	const [secondsLeft, setSecondsLeft] = useState<number>();
	useEffect(() => {
		const count = () => {
			const left = endTime.secondsLeft();
			// Undefined passes through and brings back the hint to keep the app open; 4.2 seconds
			// are shown as 5.
			setSecondsLeft(left && Math.ceil(left));
		};
		const timer = setInterval(count, 500);
		return () => clearInterval(timer);
	}, [endTime]);
	return (
		<p>
			{secondsLeft === undefined
				? appStrings.keepAppOpen
				: appStrings.timeLeft({ time: formatMinutesSeconds(secondsLeft) })}
		</p>
	);
}
