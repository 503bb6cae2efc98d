import type { LinkMode } from "../../protocol/mailedLinks.ts";
import type { SendMail } from "../mail/sendMail.ts";

const texts: Record<LinkMode, { subject: string; before: string }> = {
	signIn: {
		subject: "Sign in to Klipora",
		before: "Open this link to sign in:",
	},
	verifyEmail: {
		subject: "Welcome to Klipora",
		before: "Open this link to confirm your email address:",
	},
	resetPassword: {
		subject: "Your new Klipora password",
		before: "Open this link to choose a new password:",
	},
};

interface AccountMailContent {
	mode: LinkMode;
	to: string;
	/** What the link names it by. */
	id: string;
	code: string;
}

export type AccountMail = (content: AccountMailContent) => Promise<void>;

/**
 * Mails links that lead into the app, which then asks the server itself: whoever only
 * looks at a link, as mail scanners do, uses nothing up.
 */
export function accountMails(address: string, sendMail: SendMail): AccountMail {
	return async ({ mode, to, id, code }) => {
		const link = new URL(address);
		link.searchParams.set("mode", mode);
		link.searchParams.set("oobCode", id);
		const { subject, before } = texts[mode];
		const text = [
			before,
			link,
			"Or type this code where you asked for this mail:",
			code.replace(/^.{4}/, "$& "),
			"Both work once, within an hour. Tell nobody the code. If you did not ask for it, ignore this mail.",
		].join("\n\n");
		await sendMail({ to, subject, text });
	};
}
