import { useEffect, useState } from "react";
import { appStrings } from "../l10n/appStrings.ts";

/** So long a mail may take before another one is asked for. */
const resendAfterSec = 47;

/** For the button that sends a mail once more: what it says, and whether it can be tapped yet. */
export function useResending(send: () => Promise<boolean>) {
	const [sentAt, setSentAt] = useState(Date.now);
	const [secondsLeft, setSecondsLeft] = useState(resendAfterSec);
	useEffect(() => {
		// Phones stop all timers while the user looks into their mails.
		const count = () => {
			const passed = Math.floor((Date.now() - sentAt) / 1000);
			setSecondsLeft(Math.max(0, resendAfterSec - passed));
		};
		count();
		const timer = setInterval(count, 1000);
		return () => clearInterval(timer);
	}, [sentAt]);
	const time = `0:${String(secondsLeft).padStart(2, "0")}`;
	return {
		disabled: secondsLeft > 0,
		children:
			secondsLeft > 0
				? appStrings.resendLinkCountdown({ time })
				: appStrings.resendLink,
		onClick: async () => {
			if (await send()) setSentAt(Date.now());
		},
	};
}
