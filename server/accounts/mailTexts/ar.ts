/*
 * Arabic wording for the account mails; it runs right to left around the app's name, which stays
 * in Latin letters.
 */
import type { MailTexts } from "../accountMails.ts";

export default {
	signIn: "تسجيل الدخول إلى Klipora",
	verifyEmail: "أهلًا بك في Klipora",
	resetPassword: "كلمة مرورك الجديدة في Klipora",
	code: "اكتب هذا الرمز حيث طلبت هذه الرسالة:",
	link: "أو افتح هذا الرابط هناك:",
	note: "كلاهما يعمل مرة واحدة خلال ساعة. لا تخبر أحدًا بالرمز. إن لم تطلب هذه الرسالة فتجاهلها.",
} satisfies MailTexts;
