import type { LinkMode } from "../../protocol/mailedLinks.ts";
import type { SendMail } from "../mail/sendMail.ts";
import english from "./mailTexts/en.ts";

/** What a mail says: its subject, and how its code, its link and its end are introduced. */
export type MailTexts = Record<LinkMode | "code" | "link" | "note", string>;

const translations = import.meta.glob<MailTexts>("./mailTexts/*.ts", {
	import: "default",
	eager: true,
});

/** In the first of the languages that a browser or the app asks for, else in English. */
function textsIn(languages: string): MailTexts {
	const [tag = ""] = languages.split(/[,;]/);
	const [language] = tag.split("-");
	return (
		translations[`./mailTexts/${tag}.ts`] ??
		translations[`./mailTexts/${language}.ts`] ??
		english
	);
}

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
		const texts = textsIn(languages);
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
