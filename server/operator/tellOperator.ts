import type { SendMail } from "../mail/sendMail.ts";
import { logFault } from "../outages.ts";
import type { Settings } from "../settings.ts";

const minuteMs = 60_000;
const dayMs = 24 * 60 * minuteMs;

/** Tells of something that only the operator can mend, and that people wait for. */
export type TellOperator = (fault: string) => void;

/** In the log and, once a day, by mail: however many phones meet the same fault. */
export function operatorsEar(
	{ operatorMail, address }: Pick<Settings, "operatorMail" | "address">,
	sendMail: SendMail,
): TellOperator {
	let loggedAt = Number.NEGATIVE_INFINITY;
	let mailedAt = Number.NEGATIVE_INFINITY;
	return (fault) => {
		const now = Date.now();
		if (now > loggedAt + minuteMs) {
			loggedAt = now;
			logFault(fault);
		}
		if (!operatorMail || now < mailedAt + dayMs) return;
		mailedAt = now;
		sendMail({
			to: operatorMail,
			subject: "People can't use your server's files",
			text: `${fault}\n\nUntil that is mended, nothing that the server works out for people at ${address} begins or arrives.`,
		}).catch((error) => console.error("The operator gets no mail", error));
	};
}
