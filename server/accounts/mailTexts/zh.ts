import type { MailTexts } from "../accountMails.ts";

export default {
	signIn: "登录 Klipora",
	verifyEmail: "欢迎使用 Klipora",
	resetPassword: "你的 Klipora 新密码",
	code: "请回到你请求此邮件的地方，输入此验证码：",
	link: "或在那里打开此链接：",
	note: "两者均在一小时内有效，且只能使用一次。请勿将验证码告诉任何人。如果不是你本人请求的，请忽略此邮件。",
} satisfies MailTexts;
