import type { MailTexts } from "../accountMails.ts";

export default {
	signIn: "Kliporaにログイン",
	verifyEmail: "Kliporaへようこそ",
	resetPassword: "Kliporaの新しいパスワード",
	code: "このメールをリクエストした画面で、次のコードを入力してください：",
	link: "または、そこで次のリンクを開いてください：",
	note: "どちらも1時間以内に1回だけ使えます。コードは誰にも教えないでください。心当たりがない場合は、このメールを無視してください。",
} satisfies MailTexts;
