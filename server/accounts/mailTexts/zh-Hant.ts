import type { MailTexts } from "../accountMails.ts";

export default {
	signIn: "登入 Klipora",
	verifyEmail: "歡迎使用 Klipora",
	resetPassword: "你的 Klipora 新密碼",
	code: "請回到你要求此郵件的地方，輸入此驗證碼：",
	link: "或在那裡開啟此連結：",
	note: "兩者皆在一小時內有效，且只能使用一次。請勿將驗證碼告訴任何人。如果你沒有要求此郵件，請忽略。",
} satisfies MailTexts;
