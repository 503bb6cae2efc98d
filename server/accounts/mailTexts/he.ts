/*
 * Hebrew wording for the account mails; instructions are impersonal, which avoids choosing a
 * gender, and prefixes join the Latin name by a hyphen.
 */
import type { MailTexts } from "../accountMails.ts";

export default {
	signIn: "כניסה ל-Klipora",
	verifyEmail: "ברוכים הבאים אל Klipora",
	resetPassword: "הסיסמה החדשה שלך ב-Klipora",
	code: "יש להקליד את הקוד הזה במקום שבו ביקשת את האימייל:",
	link: "או לפתוח שם את הקישור הזה:",
	note: "שניהם פועלים פעם אחת, במשך שעה. אין לגלות את הקוד לאיש. אם לא ביקשת את האימייל הזה, אפשר להתעלם ממנו.",
} satisfies MailTexts;
