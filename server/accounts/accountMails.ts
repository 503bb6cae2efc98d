import type { LinkMode } from "../../protocol/mailedLinks.ts";
import { inLanguage } from "../mail/inLanguage.ts";
import type { SendMail } from "../mail/sendMail.ts";

/** What a mail says: its subject, and how its code, its link and its end are introduced. */
export type MailTexts = Record<LinkMode | "code" | "link" | "note", string>;

const translations = import.meta.glob<MailTexts>("./mailTexts/*.ts", {
	import: "default",
	eager: true,
});

interface AccountMailContent {
	mode: LinkMode;
	to: string;
	/** What the link names it by. */
	id: string;
	code: string;
	/** As browsers ask for them. */
	languages: string;
}

export type AccountMail = (content: AccountMailContent) => Promise<void>;

/**
 * Mails codes, and links that lead into the app, which then asks the server itself: whoever
 * only looks at a link, as mail scanners do, uses nothing up.
 */
export function accountMails(address: string, sendMail: SendMail): AccountMail {
	return async ({ mode, to, id, code, languages }) => {
		const texts = inLanguage(translations, languages);
		const link = new URL(address);
		link.searchParams.set("mode", mode);
		link.searchParams.set("oobCode", id);
		const shownCode = code.replace(/^.{4}/, "$& ");
		await sendMail({
			to,
			// Most phones show it without opening the mail.
			subject: `${texts[mode]}: ${shownCode}`,
			text: [texts.code, shownCode, texts.link, link, texts.note].join("\n\n"),
		});
	};
}
