import type { SendMail } from "../mail/sendMail.ts";

/** What a mailed link does once the app has opened by it. */
export type LinkMode = "signIn" | "verifyEmail" | "resetPassword";

const texts: Record<LinkMode, { subject: string; before: string }> = {
	signIn: {
		subject: "Sign in to Klipora",
		before: "Open this link on the device where you asked for it:",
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

/**
 * Mails links that lead into the app, which then asks the server itself: whoever only
 * looks at a link, as mail scanners do, uses nothing up.
 */
export function accountMails(address: string, sendMail: SendMail) {
	return (mode: LinkMode) =>
		async (to: string, token: string): Promise<void> => {
			const link = new URL(address);
			link.searchParams.set("mode", mode);
			link.searchParams.set("oobCode", token);
			const { subject, before } = texts[mode];
			const after =
				"It works once, within an hour. If you did not ask for it, ignore this mail.";
			await sendMail({
				...{ to, subject },
				text: `${before}\n\n${link}\n\n${after}`,
			});
		};
}
